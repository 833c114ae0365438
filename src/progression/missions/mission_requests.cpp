#include "progression/missions/mission_requests.h"

#include "app/analytics/analytics.h"
#include "app/analytics/currency_flow.h"
#include "datacenters/achievements.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "map/aliens/mission_aliens.h"
#include "net/client/missions.h"
#include "progression/missions/mission_window.h"
#include "progression/paid_reset.h"
#include "ui/windows/message_box.h"

#include <algorithm>

AssignedMission::AssignedMission(const CoreID& entity)
    : Entity(entity == CoreID() ? nullptr : CoreObjects::MissionEntity::Resolve(entity.ID)),
      Row(Entity ? CoreObjects::Mission::Resolve(Entity->Template()) : nullptr)
{
}

namespace {

constexpr char MissionWindowName[] = "MISSION_WINDOW";

// False if it wasn't shown.
bool CloseMissionWindow()
{
    UIGenericWindow* const window = UIWindowManager::FindWindow(MissionWindowName);
    if (!window || !window->isShown())
        return false;
    window->Close();
    return true;
}

Routine Do_MissionReceive(CoreID missionEID)
{
    const CoreObjects::Mission* const row = AssignedMission(missionEID).Row;
    co_await RequestOnce(ClientErrors::MissionReceive, WLClient::MissionReceive, missionEID);
    CloseMissionWindow(); // The reveal comes next.
    const CoreIDs assigned = DataCenter::Account().MissionAssignBackpack();
    if (std::ranges::count(assigned, missionEID) > 0) // Another has taken its place.
        KSMissionManager::MissionRefresh();
    KSDeltaDNAHelper::RecordAccountResources();
    if (row)
        KSDeltaDNAHelper::Log_completeMission(*row, eKS_Log_MissionStatus::completed);
}

Routine Do_MissionReplace(CoreID missionEID, std::function<void()> onReplaced)
{
    constexpr int ReplaceFailedText = 1600016004;
    const CoreObjects::Mission* const row = AssignedMission(missionEID).Row;
    const auto answer = co_await RequestAnswerOnce(WLClient::MissionReplace, missionEID);
    if (answer.error() == WLClient::ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH) {
        // Outside the slot, which opening the shop may need.
        UILobby::Instance->StartTask(OfferStones(MissionReplaceCost(DataCenter::Account())));
    } else if (answer.isError()) {
        UIMessage::Instance->Show(WLLocalization::Get(ReplaceFailedText));
    } else {
        onReplaced();
        if (row)
            KSDeltaDNAHelper::Log_acceptMission(*row, eKS_Log_MissionStatus::deny);
        KSDeltaDNAHelper::Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource::mission_skip,
                                                       eKS_Log_ConsumableFlow::used);
        KSMissionManager::MissionRefresh();
    }
}

} // namespace

void LobbyMissions::ShowMissionWindow() { UILobby::Instance->PostWork(ShowWindow<UIMissionWindow>(MissionWindowName)); }

void LobbyMissions::MissionReceive(const CoreID& missionEID)
{
    UILobby::Instance->DoWork(Do_MissionReceive(missionEID));
}

void LobbyMissions::MissionReplace(const CoreID& missionEID, std::function<void()> onReplaced)
{
    UILobby::Instance->PostWork(Do_MissionReplace(missionEID, std::move(onReplaced)));
}

Routine LobbyMissions::Do_RefreshMission()
{
    const int previous = DataCenter::Account().MissionAssignRefresh();
    co_await RequestAnswer(WLClient::MissionRefresh);
    if (DataCenter::Account().MissionAssignRefresh() == previous)
        co_return;
    KSMissionManager::MissionRefresh();
    if (CloseMissionWindow()) {
        co_await Seconds(0.5);
        ShowMissionWindow();
    }
}
