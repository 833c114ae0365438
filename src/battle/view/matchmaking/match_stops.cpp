#include "battle/view/battle_stops.h"
#include "battle/view/wl_battle.h"
#include "driver/stops.h"

// From Play into a live match, up to its first frame.
REGISTER_STOP("match", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Town/Battle");
    BattleStops::WaitUntilRunning(game);
});
