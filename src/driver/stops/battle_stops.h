// Steps through a battle for the driver's stops and for tests.
#pragma once

class Driver;
class WLBattle;
struct BattleSession;

namespace BattleStops {

// Both return once the opening is over and frames run.
WLBattle& WaitUntilRunning(Driver& game);
void PlayToEnd(Driver& game); // On auto, up to the result.
WLBattle& Enter(Driver& game, BattleSession session);

} // namespace BattleStops
