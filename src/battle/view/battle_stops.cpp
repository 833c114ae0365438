#include "battle/view/battle_stops.h"

#include "app/wl_module_manager.h"
#include "battle/view/wl_battle.h"
#include "driver/stops.h"

WLBattle& BattleStops::WaitUntilRunning(Driver& game)
{
    game.WaitUntil(
        "the battle to run",
        [] { return WLBattle::Instance && WLBattle::Instance->gameState() == WLBattle::State::NORMAL; }, 60);
    return *WLBattle::Instance;
}

WLBattle& BattleStops::Enter(Driver& game, BattleSession session)
{
    WLBattle::Start(std::move(session));
    game.Frame();
    return WaitUntilRunning(game);
}

REGISTER_STOP("battle", [](Driver& game) {
    game.Reach("lobby");
    const WLBattle& battle = BattleStops::Enter(game, BattleSession::ForPractice(KSGlobalEnum::RACE_TYPE::HUMAN));
    game.WaitUntil("a turn of the player", [&] { return battle.UnitAwaitingCommand() != nullptr; });
    game.Wait(0.6);
});

REGISTER_STOP("field", [](Driver& game) {
    game.Reach("lobby");
    BattleStops::Enter(game, BattleSession::ForScenario("field"));
    game.Wait(6);
});
