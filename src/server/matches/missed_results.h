// Tells players how a match ended that they had left, or lost the link to: once, in the lobby.
#pragma once

#include "server/matches/match_rewards.h"

namespace MissedResults {

// Inside a transaction. A player who isn't in the lobby is told on the next entry, unless his battle is heard of again:
// a link that has fallen silent still counts as connected.
void Tell(ServerPlayer& player, MatchOutcome outcome, int trophies);
void Forget(const ServerPlayer& player);

} // namespace MissedResults
