#include "battle/view/battle_stops.h"
#include "battle/view/wl_battle.h"
#include "driver/stops.h"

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
