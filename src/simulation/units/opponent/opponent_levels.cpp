/*
 * Picks the AILevel range by testing suspicion before trophies, so a suspected beginner still gets
 * 40 to 100 and not the newbie range.
 */
#include "simulation/units/opponent/opponent_levels.h"

#include "coreobjects/number_lists.h"

OpponentLevels ProtectedMatchLevels(const CoreObjects::GameConfig& config, const CoreObjects::Account& player)
{
    if (player.Suspect() >= config.GuardianMatchMinSuspect())
        return {40, 100};
    const bool isNewbie = player.Trophy() < config.ProtectMatchMinTrophy();
    const auto levels = NumberLists::Values(isNewbie ? config.NewbieAILevel() : config.ProtectMatchAILevel());
    return {NumberLists::ValueAt(levels, 0), NumberLists::ValueAt(levels, 1)};
}
