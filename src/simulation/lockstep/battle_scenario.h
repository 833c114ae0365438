// Runs the rows of the table BattleScenario from start to end, for balancing, tests and benchmarks.
#pragma once

#include "simulation/lockstep/battle_runner.h"

namespace Scenarios {

// A battle that lasts longer counts as endless.
constexpr int MaxFrames = 30 * 60 * 32;

// In the current record store; null when there is no row of that name.
const CoreObjects::BattleScenario* Find(std::string_view name);

enum class Rules
{
    Live, // Real players on auto, as in a match.
    AI    // Players of the AI.
};

// The seed also draws the cards and levels that the row leaves open.
BattleSetup MakeSetup(const CoreObjects::BattleScenario& scenario, const BattleTables& tables, int seed,
                      Rules rules = Rules::AI);

// The AI plays every hand that is dealt.
void AddOpponents(BattleRunner& runner, int maxAILevel);

} // namespace Scenarios
