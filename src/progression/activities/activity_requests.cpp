#include "progression/activities/activity_requests.h"

#include "app/badges/badge_counts.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "net/client/goods/rewards.h"
#include "progression/account/account_menu.h"
#include "ui/windows/message_box.h"
#include "ui/windows/tab_window.h"

using CoreObjects::EAchievementType;

namespace {

constexpr char ActivityWindowName[] = "ACTIVITY_WINDOW";

Routine Do_AchievementReward(std::int64_t id, EAchievementType type)
{
    constexpr int ClaimFailedText = 1001120;
    const auto claim = co_await RequestAnswerOnce(WLClient::AchievementReceiveReward, id);
    if (claim.isError()) {
        UIMessage::Instance->Show(WLLocalization::Get(ClaimFailedText));
        co_return;
    }
    LobbyActivities::OnNetAchievementReward(id, type);
    LobbyActivities::RefreshBadges();
}

Routine Do_FinishAchievement(std::int64_t id)
{
    co_await Request(ClientErrors::FinishAchievement, WLClient::FinishAchievement, id);
    LobbyActivities::OnNetAchievementReward(0, EAchievementType::Once);
}

} // namespace

void LobbyActivities::ShowActivity() { UILobby::Instance->DoWork(ShowWindow<UITabWindow>(ActivityWindowName, 0)); }

void LobbyActivities::ShowActivityWindow() { UILobby::Instance->DoWork(ShowWindow(ActivityWindowName)); }

void LobbyActivities::AchievementReward(std::int64_t achievementID, EAchievementType type)
{
    UILobby::Instance->DoWork(Do_AchievementReward(achievementID, type));
}

void LobbyActivities::FinishAchievement(std::int64_t id) { UILobby::Instance->PostWork(Do_FinishAchievement(id)); }

void LobbyActivities::RefreshBadges()
{
    WLNotification::Refresh(WLNotification::Daily | WLNotification::Achievement | WLNotification::Newbie);
}

void LobbyActivities::UpdateSocialMediaAchievementHints()
{
    constexpr int TutorialOver = 500;
    const CoreObjects::Account& account = DataCenter::Account();
    if (account.Tutorial_Steps() < TutorialOver)
        return;
    const bool isDue = !KSGameTools::HasDoneAllSocialMediaAchievements(account);
    const Ref<UIUserPanelActionPopupWindow>& menu = UIUserPanelActionPopupWindow::Instance;
    const bool isMenuOpen = menu && menu->isShown();
    if (isMenuOpen)
        menu->ShowFreeGemsHint(isDue);
    if (UIPortraitButton::Instance)
        UIPortraitButton::Instance->ShowFreeGemsHint(isDue && !isMenuOpen);
}
