// The portrait in the lobby's strip, and its menu: profile, achievements, news, login gifts and settings.
#pragma once

#include "engine/ui/pointer.h"
#include "kit/iks_singleton.h"
#include "ui/windows/animated_tag_window.h"

class UIPortraitButton final : public IKSSingleton<UIPortraitButton>
{
public:
    static void Describe(auto& type)
    {
        type.Field("FreeGemsHint", &UIPortraitButton::m_FreeGemsHint);
        type.Method("ShowMenu", &UIPortraitButton::ShowUserPanelActionPopupWindow);
    }

    void ShowUserPanelActionPopupWindow();
    void ShowFreeGemsHint(bool show) { SetActive(m_FreeGemsHint, show); }

private:
    Ref<SceneObject> m_FreeGemsHint;
};

// A tap beside it closes it.
class UIUserPanelActionPopupWindow final : public UIAnimatedTagWindow, public OnClick
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedTagWindow::Describe(type);
        type.Field("FreeGemsHint", &UIUserPanelActionPopupWindow::m_FreeGemsHint);
        type.Field("DebugButton", &UIUserPanelActionPopupWindow::m_DebugButton);
        type.Method("OnAgentInfoButtonClicked", &UIUserPanelActionPopupWindow::OnAgentInfoButtonClicked);
        type.Method("OnSettingsButtonClicked", &UIUserPanelActionPopupWindow::OnSettingsButtonClicked);
        type.Method("OnAchievementButtonClicked", &UIUserPanelActionPopupWindow::OnAchievementButtonClicked);
        type.Method("OnDebugButtonClicked", &UIUserPanelActionPopupWindow::OnDebugButtonClicked);
    }

    static inline Ref<UIUserPanelActionPopupWindow> Instance; // Once it has been opened.

    void ShowFreeGemsHint(bool show) { SetActive(m_FreeGemsHint, show); }

    void OnCreate() override;
    void OnEnterBackground() override;
    void OnAssignForeground() override;
    void Click(PointerEvent&) override { Close(); }

private:
    void OnAgentInfoButtonClicked();
    void OnSettingsButtonClicked();
    void OnAchievementButtonClicked();
    void OnDebugButtonClicked();

    Ref<SceneObject> m_FreeGemsHint, m_DebugButton;
};
