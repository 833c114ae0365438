// The rules of achievements and tasks that client and server share.
#pragma once

#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/account.h"

namespace Achievements {

// An achievement for visiting a web page, which only the client can report.
bool IsSocial(const CoreObjects::Achievement& achievement);

// The serial of the ChestConfig that a level pays. A daily task has one for each arena.
std::int64_t RewardChest(const CoreObjects::Account& account, const CoreObjects::Achievement& achievement, int level);

} // namespace Achievements

// Assigned missions can be replaced from this account level on.
constexpr int MissionReplaceLevel = 3;
// In stones. The first replacement of a batch is free.
std::int64_t MissionReplaceCost(const CoreObjects::Account& account);
