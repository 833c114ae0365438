// The loot pools of an arena's chests: everything that the arenas up to it unlock, in the order of the tables.
#pragma once

#include "coreobjects/core_id.h"

#include <optional>
#include <vector>

namespace ChestPools {

// Rarities count from 1. The race is a CARD_RACE, the type that of an Item; nullopt: any.
std::vector<CoreID> Cards(int arena, int rarity, std::optional<int> race = {});
std::vector<CoreID> Materials(int arena, int rarity, std::optional<int> type = {});

// Cards() without those that are limited or not released yet: what a chest or a stall may hand out at random.
std::vector<CoreID> ObtainableCards(int arena, int rarity, std::int64_t now, std::optional<int> race = {});

// The fragments of those Cards() that have any.
std::vector<CoreID> Chips(int arena, int rarity);

} // namespace ChestPools
