// The town page's button for lures, with the countdown of the active one.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "kit/coroutines.h"

class UILureButton final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Expire", &UILureButton::m_Expire);
        type.Field("ExpireText", &UILureButton::m_ExpireText);
        type.Field("LureImg", &UILureButton::m_LureImg);
        type.Field("FlyingLure", &UILureButton::m_LureFlyingVFX);
        type.Field("ToolTipSeconds", &UILureButton::m_ToolTipSeconds);
        type.Method("OnGUIShowLureBackpack", &UILureButton::OnGUIShowLureBackpack);
        type.Method("ShowToolTips", &UILureButton::ShowToolTips);
        type.Method("ShowEffectToolTips", &UILureButton::ShowEffectToolTips);
    }

    void EnableExpire(bool show) { SetActive(m_Expire, show); }
    void Refresh();
    Routine CoUseLure(); // The lure's icon flies from the avatar to the countdown.

    void OnGUIShowLureBackpack();
    void ShowToolTips();
    void ShowEffectToolTips();

    void OnEnable() override;

private:
    Routine CoCountdown();

    Ref<SceneObject> m_Expire;
    Ref<Label> m_ExpireText;
    Ref<Image> m_LureImg;
    Ref<Image> m_LureFlyingVFX; // Has an Animator.
    float m_ToolTipSeconds = 2;
    KSObjectCoroutine m_CheckState{*this};
};
