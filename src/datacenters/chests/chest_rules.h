// When a player's chests can be opened, and at what price. The screens and the server share these rules.
#pragma once

#include "coreobjects/records/chests.h"
#include "coreobjects/records/player/account.h"

namespace ChestRules {

// Chests in slots

enum class ELockState
{
    EMPTY,
    LOCK, // The countdown hasn't been started.
    FINISHED,
    COOLDOWN
};

ELockState StateOf(const CoreObjects::ChestEntity* chest, std::int64_t now); // EMPTY also when its row is missing.
CoreObjects::ChestEntity* CountingDown(const CoreObjects::Account& account, std::int64_t now); // One at most.

// Before the countdown, the full unlock time. Both are -1 for an empty slot.
int SecondsLeft(const CoreObjects::ChestEntity* chest, std::int64_t now);
int NeedStone(const CoreObjects::ChestEntity* chest, std::int64_t now);

// The free chest

constexpr int FREE_CHEST_TYPE = 0;

struct FreeChests
{
    int Period = 0; // Seconds for each. 0: the player's arena has none.
    int Held = 0;
    std::int64_t NextAt = 0; // In epoch seconds, while no chest is ready.
};
FreeChests FreeChestsOf(const CoreObjects::Account& account, std::int64_t now);

// The daily crown chest

constexpr int WIN_CHEST_TYPE = 8;

enum class CrownState
{
    Filling,
    Full,
    Claimed
};

// Sentinel values of Account::ChestDailyCrownCount. A full chest waits until it is claimed; one from an earlier day
// then makes room for today's.
constexpr int CrownsClaimed = 10, CrownsFull = 100, CrownsFullBefore = 200;

struct Crowns
{
    CrownState State = CrownState::Filling;
    int Count = 0; // Capped at Max.
    int Max = 1;
};
Crowns CrownsOf(const CoreObjects::Account& account, std::int64_t now); // Only a full one outlasts the day.
std::int64_t CrownResetCost(const CoreObjects::Account& account);       // In stones.

// The win streak's chest

CoreObjects::ChestConfig* StreakChestOf(const CoreObjects::Account& account);

} // namespace ChestRules
