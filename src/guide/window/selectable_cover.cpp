/*
 * Puts a cover made from a template below a target and disables the target's first control for as
 * long as the cover is there. The cover itself remembers that control, so removal needs only the
 * target: it finds the cover among the children, enables the control and destroys the cover, with
 * or without an animation first.
 */
#include "guide/window/selectable_cover.h"

#include "kit/audio/audio_manager.h"
#include "kit/runtime_animator.h"

using KESTOVA::Animations::RuntimeAnimator;

namespace Guides {

REGISTER_COMPONENT(UIGuideSelectableCover, "GuideCover");

Routine UIGuideSelectableCover::AssignCover(Ref<SceneObject> target, Asset<Template> cover, bool animate)
{
    const auto controls = target->GetInChildren<Control>();
    if (controls.empty())
        co_return;
    const Ref<UIGuideSelectableCover> made = Instantiate(*cover, target.Get()).Get<UIGuideSelectableCover>();
    if (!made)
        co_return;
    // TakeOff enables this very control again, so it needn't search for it.
    made->m_TargetSelectable = controls.front();
    controls.front()->Interactable(false);
    if (animate)
        AudioManager::PlaySound(made->m_AssignSound);
    co_await RuntimeAnimator::PlayClip(made->Object(), made->m_AssignClip, 0, animate ? 0 : 1).Run();
}

Routine UIGuideSelectableCover::RemoveCover(Ref<SceneObject> target, bool animate)
{
    const Ref<UIGuideSelectableCover> cover = Of(*target);
    if (cover && animate) {
        AudioManager::PlaySound(cover->m_RemoveSound);
        co_await RuntimeAnimator::PlayClip(cover->Object(), cover->m_RemoveClip).Run();
    }
    // Checked again after the animation, because RemoveAtOnce may have taken the cover off in the
    // meantime.
    if (cover)
        cover->TakeOff();
}

void UIGuideSelectableCover::RemoveAtOnce(const SceneObject& target)
{
    if (UIGuideSelectableCover* const cover = Of(target))
        cover->TakeOff();
}

UIGuideSelectableCover* UIGuideSelectableCover::Of(const SceneObject& target)
{
    // With several covers below the target, a call deals with the first one only.
    const auto covers = target.GetInChildren<UIGuideSelectableCover>(true);
    return covers.empty() ? nullptr : covers.front();
}

void UIGuideSelectableCover::TakeOff()
{
    SetInteractable(m_TargetSelectable, true);
    Destroy(&Object());
}

} // namespace Guides
