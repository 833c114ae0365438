// How often the missions of a branch can be fought, and what it costs to get the fights back. The screens and the
// server share these rules.
#pragma once

#include "coreobjects/records/player/account.h"
#include "geo/place.h"

namespace BranchMissions {

// A permanent mission has several fights a day, a bounty or a boss has one.
int BattlesLeft(const CGameData& slot, const CoreObjects::Mission& mission);

// In stones; each reset of a day costs more than the last.
std::int64_t ResetCost(const CoreObjects::Account& account, const CoreObjects::Mission& mission);

} // namespace BranchMissions
