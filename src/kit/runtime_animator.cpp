/*
 * Puts a clip on an object's component, adding that first if needed, and leaves the playing to a
 * coroutine that moves the player on once a frame. Starting a clip doesn't advance it.
 */
#include "kit/runtime_animator.h"

#include "engine/core/clock.h"
#include "kit/tools/scene_tools.h"

namespace KESTOVA::Animations {

REGISTER_COMPONENT(RuntimeAnimator, "RuntimeAnimator");

RuntimeAnimator& RuntimeAnimator::PlayClip(SceneObject& object, Asset<Clip> clip, float transitionTime,
                                           float normalizedTime)
{
    RuntimeAnimator& animator = KSCoreTools::GetAddComponent<RuntimeAnimator>(object);
    animator.PlayClip(std::move(clip), transitionTime, normalizedTime);
    return animator;
}

void RuntimeAnimator::PlayClip(Asset<Clip> clip, float transitionTime, float normalizedTime)
{
    m_Player.Play(std::move(clip), Object(), transitionTime, normalizedTime);
}

bool RuntimeAnimator::MoveNext()
{
    if (isAnimating())
        m_Player.Advance(Time::UnscaledDelta());
    // Asked again after the step, so the frame that reaches the end already returns false.
    return isAnimating();
}

Routine RuntimeAnimator::CoRun(Ref<RuntimeAnimator> animator)
{
    // The reference is tested at each turn, since the component may be destroyed between two
    // frames.
    while (animator && animator->MoveNext())
        co_await NextFrame();
}

} // namespace KESTOVA::Animations
