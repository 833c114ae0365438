/*
 * Brings the driver into a battle in its NORMAL state, either one started here from a session or
 * one already on its way.
 */
#include "battle/view/battle_stops.h"

#include "app/wl_module_manager.h"
#include "battle/view/wl_battle.h"
#include "driver/stops.h"

WLBattle& BattleStops::WaitUntilRunning(Driver& game)
{
    // The instance may not exist yet, so it is tested before its state. Once the wait is over it
    // can be dereferenced.
    game.WaitUntil(
        "the battle to run",
        [] { return WLBattle::Instance && WLBattle::Instance->gameState() == WLBattle::State::NORMAL; }, 60);
    return *WLBattle::Instance;
}

WLBattle& BattleStops::Enter(Driver& game, BattleSession session)
{
    WLBattle::Start(std::move(session));
    game.WaitUntil("the battle to load", [] { return !WLModuleManager::Instance->isLoading(); });
    return WaitUntilRunning(game);
}

REGISTER_STOP("battle", [](Driver& game) {
    game.Reach("match");
    const WLBattle& battle = *WLBattle::Instance;
    game.WaitUntil("a turn of the player", [&] { return battle.UnitAwaitingCommand() != nullptr; });
    game.Wait(0.6);
});
