/*
 * Derives the state of a player's chests from stored dates and counters and the given time,
 * without changing any of them. StateOf() is the base for slots: CountingDown(), SecondsLeft() and
 * through it NeedStone() all follow its answer. Free, crown and streak chests are worked out
 * separately from the account and the game config.
 */
#include "datacenters/chests/chest_rules.h"

#include "datacenters/arenas.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"

#include <algorithm>

namespace ChestRules {

using CoreObjects::ChestConfig;
using CoreObjects::ChestEntity;
using KSGameConfigDataCenter::GConfig;

ELockState StateOf(const ChestEntity* chest, std::int64_t now)
{
    if (!chest || !ChestConfig::Resolve(chest->Template()))
        return ELockState::EMPTY;
    // A date below 1 means that the countdown hasn't been started. A date equal to now already
    // counts as finished.
    if (chest->UnlockDate() < 1)
        return ELockState::LOCK;
    return chest->UnlockDate() <= now ? ELockState::FINISHED : ELockState::COOLDOWN;
}

ChestEntity* CountingDown(const CoreObjects::Account& account, std::int64_t now)
{
    for (ChestEntity* const chest : ResolveAll<ChestEntity>(account.ChestList()))
        if (StateOf(chest, now) == ELockState::COOLDOWN)
            return chest;
    return nullptr;
}

int SecondsLeft(const ChestEntity* chest, std::int64_t now)
{
    switch (StateOf(chest, now)) {
    case ELockState::LOCK:
        // StateOf() reports EMPTY when the row is missing, so the row exists here.
        return ChestConfig::Resolve(chest->Template())->UnlockSecs();
    case ELockState::COOLDOWN:
        return static_cast<int>(chest->UnlockDate() - now);
    case ELockState::FINISHED:
        return 0;
    default:
        return -1;
    }
}

int NeedStone(const ChestEntity* chest, std::int64_t now)
{
    const int seconds = SecondsLeft(chest, now);
    return seconds < 0 ? -1 : GConfig().DiamondsForTime(seconds);
}

FreeChests FreeChestsOf(const CoreObjects::Account& account, std::int64_t now)
{
    const int period = KSChestConfigDataCenter::GetUnlockSecs(account, FREE_CHEST_TYPE);
    // Covers the -1 for an arena without a free chest as well as 0, which would break the division
    // below.
    if (period <= 0)
        return {};
    const std::int64_t start = account.ChestDailyFreeStartDate();
    // One chest per full period: with a period of 100 and 250 seconds gone, 2 are held, if the
    // maximum allows. A start in the future gives 0.
    const auto held = std::clamp<std::int64_t>((now - start) / period, 0, GConfig().ChestDailyFreeCountMax());
    return {period, static_cast<int>(held), start + period};
}

Crowns CrownsOf(const CoreObjects::Account& account, std::int64_t now)
{
    const int max = std::max(1, GConfig().ChestDailyCrownCountMax());
    const int count = account.ChestDailyCrownCount();
    // This test must come before the one for the date, or a full chest would vanish with the new
    // day. It also covers CrownsFullBefore. A claimed chest, tested after the date, does start
    // again from 0.
    if (count >= CrownsFull)
        return {CrownState::Full, max, max};
    if (now >= account.ChestDailyCrownRefreshDate())
        return {CrownState::Filling, 0, max};
    if (count == CrownsClaimed)
        return {CrownState::Claimed, max, max};
    return {CrownState::Filling, std::clamp(count, 0, max), max};
}

std::int64_t CrownResetCost(const CoreObjects::Account& account)
{
    // Rises by the base cost with each reset: 50, 100, 150 for a base of 50. The product is taken
    // in 64 bits.
    return std::int64_t{GConfig().ChestDailyCrownResetCost()} * (account.ChestDailyCrownResetCount() + 1);
}

ChestConfig* StreakChestOf(const CoreObjects::Account& account)
{
    return ChestConfig::Resolve(GConfig().StreakWinChestStart() + KSArenaConfigDataCenter::GetArena(account.Trophy()));
}

} // namespace ChestRules
