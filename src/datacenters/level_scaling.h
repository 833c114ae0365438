// Aliens, bounties and lures on the map scale with the player: their levels and rewards by the player's level.
#pragma once

#include "coreobjects/records/missions.h"

namespace KSLevelLinearDataCenter {

// Returns the source if the table has no entry for the level or the type.
int GetLinearLevel(int playerLevel, CoreObjects::EMissionType type, int sourceLevel);

// The source is the reward at level 1; those of the other levels follow it in its table.
CoreID GetLinearReward(int playerLevel, CoreObjects::EMissionType type, const CoreID& sourceReward);

} // namespace KSLevelLinearDataCenter
