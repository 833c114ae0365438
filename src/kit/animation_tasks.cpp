/*
 * Moves, fades and counts values over several frames in coroutines. Most of the routines end in
 * one loop, which damps a remainder from 1 towards 0 and hands it to a callback. The Approach
 * overloads around it add a check of the target, then a getter and a setter, and Between turns the
 * remainder into a value between start and goal. TweenNumberUnscaled follows a clock and an easing
 * curve instead, and the last routine polls an animator.
 */
#include "kit/animation_tasks.h"

#include "engine/animation/smoothing.h"
#include "engine/core/clock.h"

#include <glm/ext/quaternion_common.hpp>

namespace WLAnimator {

namespace {

// Damping only creeps towards 0, so the loop stops at this share of the way. For a move of 200
// units, the final step to the goal is then at most 2.
constexpr float CloseEnough = 0.01f;

// Applies the remaining fraction, from 1 to 0, each frame while the target exists.
Routine Approach(float smoothTime, std::function<bool(float left)> show)
{
    float left = 1;
    // SmoothDamp keeps its velocity here from frame to frame, so it has to outlive the loop's
    // body.
    float speed = 0;
    while (left > CloseEnough) {
        left = SmoothDamp(left, 0, speed, smoothTime, Time::Delta());
        if (!show(left))
            co_return;
        co_await NextFrame();
    }
    // Comes a frame after the last damped step and lands exactly on the goal.
    show(0);
}

template <class T, class Set> Routine Approach(Ref<T> target, float smoothTime, Set set)
{
    // The Ref is looked up anew at each step. Once the object is gone, the callback returns false
    // and the loop ends without the final step.
    return Approach(smoothTime, [target, set](float left) {
        if (T* object = target.Get())
            set(*object, left);
        return bool(target);
    });
}

// With goal 10, start 0 and 0.25 left, this gives 10 + (0 - 10) * 0.25 = 7.5.
template <class T> T Between(const T& goal, const T& start, float left) { return goal + (start - goal) * left; }

// A remainder of 0 gives exactly the goal.
Quat Between(const Quat& goal, const Quat& start, float left)
{
    return left > 0 ? glm::slerp(goal, start, left) : goal;
}

Color Between(const Color& goal, const Color& start, float left)
{
    return {Between(goal.R, start.R, left), Between(goal.G, start.G, left), Between(goal.B, start.B, left),
            Between(goal.A, start.A, left)};
}

// Animates one property through its getter and setter.
template <class T, class Value, class Taken>
Routine Approach(Ref<T> target, float smoothTime, Value (T::*get)() const, void (T::*set)(Taken), Value goal)
{
    // The starting value is read in the capture, once, before the first step. The check has to
    // come first, as the capture dereferences the target.
    if (target)
        co_await Approach(target, smoothTime, [=, from = (*target.*get)()](T& object, float left) {
            (object.*set)(Between(goal, from, left));
        });
}

} // namespace

// Each starts from its target's value at the first step.

Routine TransformLocalTo(Ref<RectTransform> target, Vec2 position, Vec3 rotation, float smoothTime)
{
    if (!target)
        co_return;
    // Both starting values are read before anything moves. Reading them inside the callback would
    // mix in the steps already made.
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
    return Approach(target, smoothTime, &SceneObject::WorldPosition, &SceneObject::WorldPosition, worldPosition);
}

Routine TweenScale(Ref<SceneObject> target, Vec3 scale, float smoothTime)
{
    return Approach(target, smoothTime, &SceneObject::Scale, &SceneObject::Scale, scale);
}

Routine TweenAlpha(Ref<Group> group, float alpha, float smoothTime)
{
    return Approach(group, smoothTime, &Group::Alpha, &Group::Alpha, alpha);
}

Routine TweenColor(Ref<Graphic> graphic, Color color, float smoothTime)
{
    return Approach(graphic, smoothTime, &Graphic::Tint, &Graphic::Tint, color);
}

Routine TweenNumber(float from, float to, float smoothTime, Show show)
{
    // There is no target to lose here, so the callback returns true and the count runs to its end.
    return Approach(smoothTime, [=](float left) {
        show(Between(to, from, left));
        return true;
    });
}

Routine TweenNumberUnscaled(float from, float to, float duration, Ease ease, Show show)
{
    const double start = Time::Unscaled();
    // Elapsed time is measured from the start instead of summed up, so rounding doesn't add up
    // over the frames. A duration of 0 skips the loop, and with it the division, and goes straight
    // to the final value.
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
    // Waits before it looks, so there is a frame between Play() and the first check of the state.
    // With a null animator the routine ends after that one frame.
    do
        co_await NextFrame();
    while (animator && animator->State() == state && animator->Playing());
}

} // namespace WLAnimator
