// Steps through a battle for the driver's stops and for tests.
#pragma once

class Driver;
class WLBattle;
struct BattleSession;

namespace BattleStops {

// Both return once the opening is over and frames run.
WLBattle& WaitUntilRunning(Driver& game);
WLBattle& Enter(Driver& game, BattleSession session);

void PlayToEnd(Driver& game); // On auto, up to the result.

} // namespace BattleStops
