// The AI's difficulty when it replaces a missing player of a live match.
#pragma once

#include "coreobjects/records/game_config.h"
#include "coreobjects/records/player/account.h"

// The range of the strategies' AILevel.
struct OpponentLevels
{
    int Min = 0;
    int Max = 0;

    bool operator==(const OpponentLevels&) const = default;
};

// Gentle with beginners, and at its hardest against a player who is suspected of cheating.
OpponentLevels ProtectedMatchLevels(const CoreObjects::GameConfig& config, const CoreObjects::Account& player);
