#include "battle/view/battle_stops.h"

#include "app/wl_module_manager.h"
#include "battle/view/scene/battle_scene.h"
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
    game.WaitUntil("the battle to load", [] { return !WLModuleManager::Instance->isLoading(); });
    return WaitUntilRunning(game);
}

REGISTER_STOP("battle", [](Driver& game) {
    game.Reach("match");
    const WLBattle& battle = *WLBattle::Instance;
    game.WaitUntil("a turn of the player", [&] { return battle.UnitAwaitingCommand() != nullptr; });
    game.Wait(0.6);
});

REGISTER_STOP("field", [](Driver& game) {
    game.Reach("lobby");
    const WLBattle& battle = BattleStops::Enter(game, BattleSession::ForScenario("field"));
    game.Wait(2);
    game.Drag(game.PointOf("Hand/Slot1/Card"), battle.Scene().ScreenPointOf({-5, 0, -4}));
    game.Wait(7);
    game.Press(game.PointOf("Hand/Slot0/Card"));
    game.MoveTo(battle.Scene().ScreenPointOf({4, 0, -5}));
    game.WaitFor("DeployInfo");
    game.Wait(0.3);
});
