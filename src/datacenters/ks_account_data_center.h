// What the player's own record tells once its texts are read.
#pragma once

#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/account.h"

#include <string>
#include <vector>

namespace KSAccountDataCenter {

// In the player's language. That of the daily task with a random target names the target, and is empty while the
// player has none.
std::string GetAchievementTitle(const CoreObjects::Account& account, const CoreObjects::Achievement* achievement);

// How often the player has reset a permanent mission. The highest int stands for what can't be told, so that no reset
// is offered too cheaply: go on counting in 64 bits.
int GetMissionPermanentResetTimes(const CoreObjects::Account& account, const CoreID& mission);

// The scene where the player fights others: that of its arena.
std::string GetPVPMapSceneName(const CoreObjects::Account& account);

std::vector<int> GetRaceWins(const CoreObjects::Account& account);

struct CardCollection
{
    int Owned = 0;
    int Published = 0;
};
CardCollection GetCollectCard(const CoreObjects::Account& account, std::int64_t now);

// -1: no season is running.
std::int64_t GetCurrentSeasonRemainSecs(std::int64_t now);

} // namespace KSAccountDataCenter
