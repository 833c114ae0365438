// Queries on the player's account record that parse its string fields.
#pragma once

#include "coreobjects/records/calendar.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/account.h"

#include <string>
#include <vector>

namespace KSAccountDataCenter {

// In the player's language. The title of the daily task with a random target names the target, and is empty while the
// player has none.
std::string GetAchievementTitle(const CoreObjects::Account& account, const CoreObjects::Achievement* achievement);

// How often the player has reset a permanent mission. INT_MAX if that is unknown, so that no reset is offered too
// cheaply: do further arithmetic in 64 bits.
int GetMissionPermanentResetTimes(const CoreObjects::Account& account, const CoreID& mission);

// The PVP scene of the player's arena.
std::string GetPVPMapSceneName(const CoreObjects::Account& account);

std::vector<int> GetRaceWins(const CoreObjects::Account& account);

struct CardCollection
{
    int Owned = 0;
    int Published = 0;
};
CardCollection GetCollectCard(const CoreObjects::Account& account, std::int64_t now);

// Null, and -1: no season is running.
const CoreObjects::Season* GetCurrentSeason(std::int64_t now);
std::int64_t GetCurrentSeasonRemainSecs(std::int64_t now);

} // namespace KSAccountDataCenter
