/*
 * Derives both answers from stored counters and changes none. Permanent missions have their own
 * count of fights and resets for each ID; the others are done once their ID is listed, and share
 * one reset count.
 */
#include "geo/branch_missions.h"

#include "datacenters/account_queries.h"
#include "datacenters/game_config.h"

#include <algorithm>

int BranchMissions::BattlesLeft(const CGameData& slot, const CoreObjects::Mission& mission)
{
    if (mission.Type() != CoreObjects::EMissionType::Permanent)
        return std::ranges::count(slot.Custom.CIDs, mission.ID()) == 0 ? 1 : 0;
    const auto fought = slot.Custom.CIDs2Int.find(mission.ID());
    const int limit = KSGameConfigDataCenter::GConfig().MissionPermanentLimit();
    // Clamping keeps the result from going negative: a limit of 3 with 5 fought gives 0.
    return fought == slot.Custom.CIDs2Int.end() ? limit : limit - std::clamp(fought->second, 0, limit);
}

std::int64_t BranchMissions::ResetCost(const CoreObjects::Account& account, const CoreObjects::Mission& mission)
{
    const bool isPermanent = mission.Type() == CoreObjects::EMissionType::Permanent;
    const std::int64_t resets = isPermanent ? KSAccountDataCenter::GetMissionPermanentResetTimes(account, mission.ID())
                                            : account.MissionBountyResetCount();
    // Grows linearly: at a base of 20, the first reset costs 20 and the third 60.
    return (isPermanent ? mission.Cost() : KSGameConfigDataCenter::GConfig().MissionBountyResetCost()) * (resets + 1);
}
