#include "driver/stops/battle_stops.h"

#include "app/module_manager.h"
#include "battle/battle_module.h"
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

// Two against two, in a turn of the player.
REGISTER_STOP("team-battle", [](Driver& game) {
    game.Reach("lobby");
    const WLBattle& battle = BattleStops::Enter(game, BattleSession::ForScenario("two-against-two"));
    game.WaitUntil("a turn of the player", [&] { return battle.UnitAwaitingCommand() != nullptr; });
    game.Wait(0.6);
});

// From Play into a live match, up to its first frame.
REGISTER_STOP("match", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Town/Battle");
    BattleStops::WaitUntilRunning(game);
});

// Plays on auto until a match is won.
REGISTER_STOP("victory", [](Driver& game) {
    for (;;) {
        game.Reach("match");
        if (!WLBattle::Instance->IsAuto())
            game.Tap("Switches/Auto");
        game.WaitFor("BATTLE_RESULT/Continue", 1800);
        if (WLBattle::Instance->HasWon())
            return game.Wait(0.5);
        game.Tap("BATTLE_RESULT/Continue");
    }
});

// A practice battle with dealt hands: one card is played, and another is being dragged.
REGISTER_STOP("field", [](Driver& game) {
    game.Reach("pvp");
    game.Tap("PVPPage/Practice");
    game.Tap("EXERCISE_WINDOW/Field");
    game.Wait(0.5);
    if (!game.Message().empty()) // The first time, the training is offered.
        game.Answer(2);
    const BattleScene& scene = BattleStops::WaitUntilRunning(game).Scene();
    game.Wait(2);
    game.Drag(game.PointOf("Hand/Slot1/Card"), scene.ScreenPointOf({-3.5f, 0, -2.5f}));
    game.Wait(7);
    game.Press(game.PointOf("Hand/Slot0/Card"));
    game.MoveTo(scene.ScreenPointOf({3.5f, 0, -2.5f}));
    game.WaitFor("DeployInfo");
    game.Wait(0.3);
});
