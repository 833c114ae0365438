#include "ui/windows/animated_window.h"

#include "engine/animation/tween.h"

REGISTER_COMPONENT(UIAnimatedWindow, "AnimatedWindow");

Routine UIAnimatedWindow::CoScale(Ref<Group> group, Ref<SceneObject> scaled, FadeDescriptor fade, bool isOpen)
{
    if (isOpen)
        group->Alpha(1);
    scaled->Scale(Vec3(fade.Start));
    if (fade.Duration > 0)
        co_await Tween(scaled).Scale(fade.End, fade.Duration, fade.EaseType).Unscaled();
    else
        Tween(scaled).Scale(fade.End, 0); // Ends the tween of a fade that this one interrupts.
    scaled->Scale(Vec3(fade.End));
    if (!isOpen)
        group->Alpha(0);
}

Routine UIAnimatedWindow::OnFade(bool isOpen)
{
    FadeDescriptor fade = isOpen ? FadeIn : FadeOut;
    if (isOpen ? SkipFadeIn : SkipFadeOut)
        fade.Duration = 0;
    if (AnimationRoot)
        co_await CoScale(m_CanvasGroup, AnimationRoot, fade, isOpen);
    else
        co_await UIGenericWindow::OnFade(isOpen);
}
