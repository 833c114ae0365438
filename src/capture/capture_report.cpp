#include "capture/capture_report.h"

#include "app/analytics/analytics.h"
#include "app/analytics/currency_flow.h"
#include "coreobjects/global_string.h"
#include "datacenters/mission_lookups.h"
#include "lobby/lobby_work.h"
#include "net/client/connection.h"
#include "net/client/missions.h"
#include "ui/windows/message_box.h"

using CoreObjects::EBattleResult;

namespace {

void LogEnd(const CaptureReport& report, const CoreObjects::Mission* mission)
{
    using namespace KSDeltaDNAHelper;
    const bool isWin = report.Result == EBattleResult::Success, isExit = report.Result == EBattleResult::Exit;
    if (mission)
        Log_completeMission(*mission, isWin    ? eKS_Log_MissionStatus::completed
                                      : isExit ? eKS_Log_MissionStatus::exit
                                               : eKS_Log_MissionStatus::defeat);
    if (isExit)
        return;
    if (isWin || mission)
        Log_battleEnd({.Type = eKSBattleEndBattleType::Capture,
                       .Result = report.Result,
                       .Mission = mission ? mission->ID() : report.Alien.CID(),
                       .WeaponEnergyUsed = report.Ammo,
                       .DamageDone = report.DamageDone,
                       .DamageReceived = report.DamageReceived,
                       .ArEnabled = report.InARMode});
    Log_consumablesFlowResources(eKS_Log_ConsumableFlowSource::alien_capture_battle, eKS_Log_ConsumableFlow::used,
                                 {.ActionPoints = -report.Ammo});
}

} // namespace

RoutineOf<bool> SendCaptureReport(CaptureReport report)
{
    const CoreID alien = report.Alien.CID();
    const CoreObjects::Mission* const mission = MissionLookups::GetMission(alien); // A win removes a spawn.
    const std::map<CoreObjects::EMissionCustomKey, std::int32_t> custom{
        {CoreObjects::EMissionCustomKey::Ammo, report.Ammo}};
    const auto resolve =
        co_await RequestAnswerOnce(WLClient::MissionResolve, report.Alien.PlaceID, alien, report.Result, custom);
    WLClient::mOpenChestInfo() = {}; // No reward follows the answer.

    if (!resolve.isError()) {
        LogEnd(report, mission);
        co_return true;
    }
    if (report.Result == EBattleResult::Success) {
        constexpr float ButtonDelay = 2;
        const std::string error = KSGlobalString::SVError(ClientErrors::MissionResolve);
        const std::string confirm = WLClientAssistant::OKButton();
        co_await UIMessage::Instance->WaitClick(error, confirm, ButtonDelay, false);
    } else {
        ShowRequestError(ClientErrors::MissionResolve);
    }
    co_return false;
}
