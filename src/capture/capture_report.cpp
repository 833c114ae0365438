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

WLClient::NetAsyncOperation Resolve(const CaptureReport& report)
{
    return WLClient::MissionResolve(report.Alien.PlaceID, report.Alien.CID(), report.Result,
                                    {{CoreObjects::EMissionCustomKey::Ammo, report.Ammo}});
}

} // namespace

RoutineOf<bool> SendCaptureReport(CaptureReport report)
{
    const bool isWin = report.Result == EBattleResult::Success;
    const CoreObjects::Mission* const mission =
        MissionLookups::GetMission(report.Alien.CID()); // A win removes a spawn.
    if (isWin) // The reward's message comes only once, so it shouldn't be requested on a dead connection.
        co_await RequestAnswer(WLClient::Ping);

    WLClient::NetAsyncOperation resolve = Resolve(report);
    co_await resolve;
    while (resolve.isLostConnection()) {
        co_await FetchRecords(resolve.error()); // The answer to a retry carries no records.
        resolve = Resolve(report);
        co_await resolve;
    }
    WLClient::mOpenChestInfo() = {}; // No reward follows the answer.

    if (!resolve.isError()) {
        LogEnd(report, mission);
        co_return true;
    }
    if (isWin) {
        constexpr float ButtonDelay = 2;
        const std::string error = KSGlobalString::SVError(ClientErrors::MissionResolve);
        const std::string confirm = WLClientAssistant::OKButton();
        co_await UIMessage::Instance->WaitClick(error, confirm, ButtonDelay, false);
    } else {
        ShowRequestError(ClientErrors::MissionResolve);
    }
    co_return false;
}
