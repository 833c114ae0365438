#include "battle/view/battle_stops.h"
#include "driver/stops.h"

// The player's own list, after a first match.
REGISTER_STOP("records", [](Driver& game) {
    game.Reach("victory");
    game.Tap("BATTLE_RESULT/Continue");
    game.Reach("lobby");
    game.Tap("Town/Review");
    game.Tap("REVIEW_WINDOW/Tabs/Own");
    game.Wait(0.5);
});

REGISTER_STOP("replay", [](Driver& game) {
    game.Reach("records");
    game.Tap("Pages/Own/Row 0/Play");
    BattleStops::WaitUntilRunning(game);
    game.Wait(2);
});
