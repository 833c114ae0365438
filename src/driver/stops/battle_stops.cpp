#include "driver/stops/battle_stops.h"

#include "app/module_manager.h"
#include "battle/battle_module.h"
#include "battle/matchmaking/lobby_matches.h"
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

void BattleStops::PlayToEnd(Driver& game)
{
    WLBattle& battle = WaitUntilRunning(game);
    battle.Send(KSLSAction::CreateAuto(battle.Session().MainID, true)); // The switch would stay on in later battles.
    game.WaitFor("BATTLE_RESULT/Continue", 1800);
}

static void WaitForTurn(Driver& game)
{
    const WLBattle& battle = BattleStops::WaitUntilRunning(game);
    if (battle.IsAuto()) // As in the player's last battle.
        game.Tap("Switches/Auto");
    game.WaitUntil("a turn of the player", [&] { return battle.UnitAwaitingCommand() != nullptr; });
    game.Wait(0.6);
}

REGISTER_STOP("battle", [](Driver& game) {
    game.Reach("match");
    WaitForTurn(game);
});

// Two against two, in a turn of the player.
REGISTER_STOP("team-battle", [](Driver& game) {
    game.Reach("lobby");
    BattleStops::Enter(game, BattleSession::ForScenario("two-against-two"));
    WaitForTurn(game);
});

// From Play into a live match, up to its first frame.
REGISTER_STOP("match", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Town/Battle");
    const auto isAsked = [&game] { return game.IsShown("Message/Buttons/First"); }; // The chest slots are full.
    game.WaitUntil("the search", [&] { return LobbyMatches::IsMatching() || isAsked(); });
    if (isAsked())
        game.Answer();
    BattleStops::WaitUntilRunning(game);
});

// Plays on auto until a match is won.
REGISTER_STOP("victory", [](Driver& game) {
    for (;;) {
        game.Reach("match");
        BattleStops::PlayToEnd(game);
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
