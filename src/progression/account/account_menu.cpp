#include "progression/account/account_menu.h"

#include "app/module_manager.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "lobby/settings/account_requests.h"
#include "net/client/login.h"
#include "progression/activities/activity_requests.h"

REGISTER_COMPONENT(UIPortraitButton, "PortraitButton");
REGISTER_COMPONENT(UIUserPanelActionPopupWindow, "AccountMenu");

void UIPortraitButton::ShowUserPanelActionPopupWindow()
{
    if (auto* const menu = UIWindowManager::LoadWindow<UIUserPanelActionPopupWindow>("USER_PANEL_ACTION_POPWINDOW"))
        menu->Show(*RectTransform::Of(Object()));
}

void UIUserPanelActionPopupWindow::OnCreate()
{
    UIAnimatedTagWindow::OnCreate();
    Instance = *this;
    SetActive(m_DebugButton, WLModuleManager::Settings().EnableMapDebugButton);
}

void UIUserPanelActionPopupWindow::OnAssignForeground()
{
    UIAnimatedTagWindow::OnAssignForeground();
    LobbyActivities::UpdateSocialMediaAchievementHints();
}

void UIUserPanelActionPopupWindow::OnEnterBackground()
{
    UIAnimatedTagWindow::OnEnterBackground();
    LobbyActivities::UpdateSocialMediaAchievementHints();
}

void UIUserPanelActionPopupWindow::OnAgentInfoButtonClicked()
{
    LobbyLinks::ShowUserInfoWindow(WLClient::AccountSerial());
    Close();
}

void UIUserPanelActionPopupWindow::OnSettingsButtonClicked()
{
    ShowSettingWindow();
    Close();
}

void UIUserPanelActionPopupWindow::OnAchievementButtonClicked()
{
    LobbyActivities::ShowActivityWindow();
    Close();
}

void UIUserPanelActionPopupWindow::OnDebugButtonClicked()
{
    UILobby::Instance->DoWork(ShowWindow("DEBUG_UI"));
    Close();
}
