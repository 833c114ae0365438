// A window that springs open and shrinks away.
#pragma once

#include "engine/animation/ease.h"
#include "ui/windows/generic_window.h"

class UIAnimatedWindow : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("AnimationRoot", &UIAnimatedWindow::AnimationRoot);
        type.Field("SkipFadeIn", &UIAnimatedWindow::SkipFadeIn);
        type.Field("SkipFadeOut", &UIAnimatedWindow::SkipFadeOut);
    }

    struct FadeDescriptor
    {
        float Start, End; // Scales.
        Ease EaseType;
        float Duration;
    };
    static constexpr FadeDescriptor FadeIn{0.75f, 1, Ease::OutElastic, 0.5f};
    static constexpr FadeDescriptor FadeOut{1, 0.25f, Ease::InBack, 0.25f};

    // Shows the group at once and scales the object, or scales it and then hides the group. A fade without a duration
    // costs no frame.
    static Routine CoScale(Ref<Group> group, Ref<SceneObject> scaled, FadeDescriptor fade, bool isOpen);

    Ref<SceneObject> AnimationRoot; // Without one, the window only fades.
    bool SkipFadeIn = false, SkipFadeOut = false;

protected:
    Routine OnFade(bool isOpen) override;
};
