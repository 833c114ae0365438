// What winning a mission's battle pays, in the player's language.
#pragma once

#include "coreobjects/core_id.h"

#include <string>

// A line each for gold, experience, the cards of each rarity above common, and the kinds of material.
std::string MissionRewardText(const CoreID& chestConfig, int experience);
