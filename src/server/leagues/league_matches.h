// Matches within a league, which move its scores.
#pragma once

#include "server/matches/match_rewards.h"

namespace LeagueMatches {

// Throws Refusal unless the player takes part in a league that runs. Tells him when the match won't count.
void Enter(ServerPlayer& player);

// For a match that began at that time. Whoever has entered it in time can also win it after the league's end: the
// prizes wait for it. The opponent is null for the AI.
void Settle(const ServerPlayer& player, const ServerPlayer* opponent, MatchOutcome outcome, int startTime);

} // namespace LeagueMatches
