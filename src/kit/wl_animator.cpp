#include "kit/wl_animator.h"

#include "engine/animation/smoothing.h"
#include "engine/core/clock.h"

#include <glm/ext/quaternion_common.hpp>

namespace WLAnimator {

namespace {

constexpr float CloseEnough = 0.01f;

// Shows each frame what is left of the way, from 1 to 0, for as long as there is somebody to show it.
Routine Approach(float smoothTime, std::function<bool(float left)> show)
{
    float left = 1;
    float speed = 0;
    while (left > CloseEnough) {
        left = SmoothDamp(left, 0, speed, smoothTime, Time::Delta());
        if (!show(left))
            co_return;
        co_await NextFrame();
    }
    show(0);
}

template <class T, class Set> Routine Approach(Ref<T> target, float smoothTime, Set set)
{
    return Approach(smoothTime, [target, set](float left) {
        if (T* object = target.Get())
            set(*object, left);
        return bool(target);
    });
}

template <class T> T Between(const T& goal, const T& start, float left) { return goal + (start - goal) * left; }

// Nothing of the way left is the goal itself, to the last digit.
Quat Between(const Quat& goal, const Quat& start, float left)
{
    return left > 0 ? glm::slerp(goal, start, left) : goal;
}

Color Between(const Color& goal, const Color& start, float left)
{
    return {Between(goal.R, start.R, left), Between(goal.G, start.G, left), Between(goal.B, start.B, left),
            Between(goal.A, start.A, left)};
}

} // namespace

// Each begins from where its target is at the first step.

Routine TransformLocalTo(Ref<RectTransform> target, Vec2 position, Vec3 rotation, float smoothTime)
{
    if (!target)
        co_return;
    const Vec2 from = target->AnchoredPosition();
    const Quat turnedFrom = target->Object().Rotation();
    co_await Approach(target, smoothTime, [=, turned = FromEuler(rotation)](RectTransform& rect, float left) {
        rect.AnchoredPosition(Between(position, from, left));
        rect.Object().Rotation(Between(turned, turnedFrom, left));
    });
}

Routine TransformLocalTo(Ref<SceneObject> target, Vec3 position, Quat rotation, float smoothTime)
{
    if (!target)
        co_return;
    const Vec3 from = target->Position();
    const Quat turnedFrom = target->Rotation();
    co_await Approach(target, smoothTime, [=](SceneObject& object, float left) {
        object.Position(Between(position, from, left));
        object.Rotation(Between(rotation, turnedFrom, left));
    });
}

Routine TweenPosition(Ref<SceneObject> target, Vec3 worldPosition, float smoothTime)
{
    if (target)
        co_await Approach(target, smoothTime, [=, from = target->WorldPosition()](SceneObject& object, float left) {
            object.WorldPosition(Between(worldPosition, from, left));
        });
}

Routine TweenScale(Ref<SceneObject> target, Vec3 scale, float smoothTime)
{
    if (target)
        co_await Approach(target, smoothTime, [=, from = target->Scale()](SceneObject& object, float left) {
            object.Scale(Between(scale, from, left));
        });
}

Routine TweenAlpha(Ref<Group> group, float alpha, float smoothTime)
{
    if (group)
        co_await Approach(group, smoothTime, [=, from = group->Alpha()](Group& shown, float left) {
            shown.Alpha(Between(alpha, from, left));
        });
}

Routine TweenColor(Ref<Graphic> graphic, Color color, float smoothTime)
{
    if (graphic)
        co_await Approach(graphic, smoothTime, [=, from = graphic->Tint()](Graphic& shown, float left) {
            shown.Tint(Between(color, from, left));
        });
}

Routine TweenNumber(float from, float to, float smoothTime, Show show)
{
    return Approach(smoothTime, [=](float left) {
        show(Between(to, from, left));
        return true;
    });
}

Routine TweenNumberUnscaled(float from, float to, float duration, Ease ease, Show show)
{
    const double start = Time::Unscaled();
    for (float elapsed = 0; elapsed < duration; elapsed = static_cast<float>(Time::Unscaled() - start)) {
        show(from + (to - from) * Eased(ease, elapsed / duration));
        co_await NextFrame();
    }
    show(to);
}

Routine PlayUntilStateChangedOrEnd(Ref<Animator> animator, std::string state)
{
    if (animator)
        animator->Play(state, 0);
    do
        co_await NextFrame();
    while (animator && animator->State() == state && animator->Playing());
}

} // namespace WLAnimator
