/*
 * Works out which achievements are social, which chest a level pays and what replacing a mission
 * costs, from the rows, the account and the game configuration.
 */
#include "datacenters/achievements.h"

#include "datacenters/arenas.h"
#include "datacenters/game_config.h"

#include <algorithm>

bool Achievements::IsSocial(const CoreObjects::Achievement& achievement)
{
    const std::string keyword = achievement.Keyword();
    return keyword == "FacebookLike" || keyword == "TwitterFollow" || keyword == "JoinDiscord";
}

std::int64_t Achievements::RewardChest(const CoreObjects::Account& account, const CoreObjects::Achievement& achievement,
                                       int level)
{
    const bool byArena = achievement.Type() == CoreObjects::EAchievementType::Daily;
    // Arenas below 1 count as 1, or the sum would name the serial before the first chest. A daily
    // reward of 500 pays 500 in arena 1 and 503 in arena 4.
    const int arena = byArena ? std::max(KSArenaConfigDataCenter::GetArena(account.Trophy()), 1) : 1;
    return achievement.RewardOf(level) + arena - 1;
}

std::int64_t MissionReplaceCost(const CoreObjects::Account& account)
{
    // Widened before the multiplication, so that the product can't overflow an int.
    return std::int64_t{account.MissionAssignReplaceCount()} *
           KSGameConfigDataCenter::GConfig().MissionAssignReplaceCost();
}
