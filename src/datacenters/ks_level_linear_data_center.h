// Aliens, bounties and lures on the map grow with the player: their levels and rewards by the player's level.
#pragma once

#include "coreobjects/records/missions.h"

namespace KSLevelLinearDataCenter {

// The source where the table says nothing about the level or the type.
int GetLinearLevel(int playerLevel, CoreObjects::EMissionType type, int sourceLevel);

// The source is the reward at level 1; those of the other levels follow it in its table.
CoreID GetLinearReward(int playerLevel, CoreObjects::EMissionType type, const CoreID& sourceReward);

} // namespace KSLevelLinearDataCenter
