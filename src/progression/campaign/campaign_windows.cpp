#include "progression/campaign/campaign_windows.h"

#include "app/tools/unlocks.h"
#include "datacenters/data_center.h"
#include "datacenters/player_progress.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "lobby/lobby_popups.h"
#include "net/client/matches/battle_data.h"
#include "progression/campaign/lock_windows.h"
#include "progression/campaign/stage_list.h"
#include "progression/deck/deck_windows.h"

namespace {

RoutineOf<UICampaign*> OpenCampaign(bool scrollToLast)
{
    co_await ShowWindow<UICampaign>("CAMPAIGN_UI");
    UICampaign* const window = UIWindowManager::FindWindow<UICampaign>("CAMPAIGN_UI");
    window->Assign(scrollToLast);
    co_return window;
}

Routine Do_CampaignUI() { co_await OpenCampaign(true); }

Routine Do_ShowCampaignAndScroll(std::int64_t missionID)
{
    const Ref<UICampaign> window = co_await OpenCampaign(false);
    co_await NextFrame(); // The cells are laid out.
    if (window)
        window->Drag2StageByMissionID(missionID);
}

// The stage's button may be ignored while the lobby's slot is taken.
Routine CoPressBattle(Ref<UICampaign> window, std::int64_t missionID)
{
    co_await Until([] { return !UILobby::Instance->IsWorking(); });
    window->ShowCampaignBattleUIByMissionID(missionID);
}

Routine Do_ShowCampaignBattle(std::int64_t missionID)
{
    UICampaign* const window = co_await OpenCampaign(true);
    window->StartTask(CoPressBattle(*window, missionID));
}

Routine ReturnToCampaign()
{
    const bool isAfterFirstBattle = KSGameTools::IsTutorialAfterCampaignFirstBattle();
    const bool comesFromStage = KSGameData.GetData<std::string>(LastBattleTypeKey) == "campaign" &&
                                WLBattleData::Instance().PlayMode != WLBattleData::Mode::Multiple; // A match since.
    KSGameData.RemoveData(LastBattleTypeKey);
    if (!comesFromStage && !isAfterFirstBattle)
        co_return;
    if (isAfterFirstBattle)
        KSGameData.SetData(UICampaign::DeferUnlockKey, 1);
    if (KSGameTools::IsTutorialAfterFirstBattleLose())
        co_return;
    LobbyPopups::SkipPromotions();
    co_await Do_CampaignUI();
}
ADD_LOBBY_POPUP(CampaignReturn, ReturnToCampaign);

FILL_LINK(LobbyLinks::ShowCampaignAt, ShowCampaignAndScrollUIByMissionID);
FILL_LINK(LobbyLinks::ShowCampaignBattle, ShowCampaignBattleUIByMissionID);

} // namespace

void ShowCampaignUI() { UILobby::Instance->PostWork(Do_CampaignUI()); }

void ShowCampaignAndScrollUIByMissionID(std::int64_t missionID)
{
    UILobby::Instance->PostWork(Do_ShowCampaignAndScroll(missionID));
}

void ShowCampaignBattleUIByMissionID(std::int64_t missionID)
{
    UILobby::Instance->PostWork(Do_ShowCampaignBattle(missionID));
}

void ShowCampaignOrLockUI(float lockDelaySec)
{
    if (KSGameTools::IsUnlockCampaign(DataCenter::Account()))
        ShowCampaignUI();
    else
        ShowCampaignLockUI(lockDelaySec);
}
