// The bosses, bounties and permanent missions of branches, and their paid reset. Only a win uses up a fight.
#include "datacenters/account_queries.h"
#include "datacenters/data_center.h"
#include "geo/branch_missions.h"
#include "server/campaign/mission_battles.h"
#include "server/economy/daily_reset.h"
#include "server/economy/goods.h"
#include "server/hooks.h"
#include "server/map/player_places.h"
#include "server/requests.h"

using CoreObjects::EMissionType;
using WLClient::ErrorCode;

namespace {

void CheckBranchFight(ServerPlayer&, const MissionAttempt& attempt)
{
    RefuseUnless(attempt.Slot, ErrorCode::ERROR_MISSION_NOT_FOUND_IN_MAP);
    RefuseUnless(BranchMissions::BattlesLeft(*attempt.Slot, attempt.Mission) > 0,
                 attempt.Mission.Type() == EMissionType::Permanent ? ErrorCode::ERROR_MISSION_PERMANENT_NOT_ENOUGH
                                                                   : ErrorCode::ERROR_MISSION_BOUNTY_FINISHED);
}

void SettleBranchFight(ServerPlayer& player, const MissionOutcome& outcome)
{
    if (!outcome.IsWin())
        return;
    outcome.ChangeSlot(player, [&](CCustomData& used) {
        if (outcome.Mission.Type() == EMissionType::Permanent)
            ++used.CIDs2Int[outcome.ID];
        else
            used.CIDs.push_back(outcome.ID);
    });
    PayMissionWin(player, outcome.Mission);
}
MISSION_KIND(Boss, CheckBranchFight, SettleBranchFight);
MISSION_KIND(Bounty, CheckBranchFight, SettleBranchFight);
MISSION_KIND(Permanent, CheckBranchFight, SettleBranchFight);

// Resetting a bounty opens all bounties of the place; a permanent mission is reset by itself, a boss never.
WLClient::NetMissionResetAck ResetBranchMission(ServerPlayer& player, const WLClient::NetMissionReset& request)
{
    CoreObjects::Account& account = player.Account;
    CPlace place = FindPlace(player, request.placeID);
    RefuseUnless(place.PlayableLocationsType == EPlayableLocationsType::Branch,
                 ErrorCode::ERROR_MISSION_TYPE_EXCEPTION);
    CCustomData& used = OfferedSlot(player, place, request.CID).Custom;
    const auto* const mission = ResolveID<CoreObjects::Mission>(request.CID);
    RefuseUnless(mission, ErrorCode::ERROR_MISSION_STATIC_NOT_FOUND);
    RefuseUnless(mission->Type() != EMissionType::Boss, ErrorCode::ERROR_MISSION_TYPE_EXCEPTION);

    const bool isPermanent = mission->Type() == EMissionType::Permanent;
    RefuseUnless(isPermanent ? used.CIDs2Int.contains(request.CID) : !used.CIDs.empty(),
                 ErrorCode::ERROR_MISSION_DONT_NEED_RESET);
    Pay(player, {.Stones = BranchMissions::ResetCost(account, *mission)}, ErrorCode::ERROR_MISSION_COST_NOT_ENOUGH);
    if (isPermanent) {
        used.CIDs2Int.erase(request.CID);
        const std::int64_t resets = KSAccountDataCenter::GetMissionPermanentResetTimes(account, request.CID);
        account.MissionPermanentResetTimes(
            WithMissionEntry(account.MissionPermanentResetTimes(), request.CID, resets + 1));
        account.MissionPermanentResetCount(account.MissionPermanentResetCount() + 1);
    } else {
        used.CIDs.clear();
        account.MissionBountyResetCount(account.MissionBountyResetCount() + 1);
    }
    SavePlace(player, place);
    return {ErrorCode::SUCCEED, request.placeID, request.CID, {}};
}
SERVE(ResetBranchMission);

void ClearBranchResets(ServerPlayer& player)
{
    CoreObjects::Account& account = player.Account;
    account.MissionBountyResetCount(0);
    account.MissionBountyResetRefresh(NextMidnight(player.Server));
    account.MissionPermanentResetCount(0);
    account.MissionPermanentResetTimes({});
    account.MissionPermanentResetRefresh(NextMidnight(player.Server));
}
ON_NEW_DAY(ClearBranchResets);

} // namespace
