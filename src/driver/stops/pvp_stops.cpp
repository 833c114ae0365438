#include "driver/stops.h"
#include "driver/stops/battle_stops.h"

// By a swipe from the card page, since a new player's button is still locked.
REGISTER_STOP("pvp", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("PageBar/Cards");
    game.Wait(1);
    const Vec2 right = game.PointOf("Tools/Sort"), left = game.PointOf("Tools/Items");
    game.Drag(right, left, 0.2);
    game.WaitFor("PVPPage/Board/Rows/Row 0");
    game.Wait(1);
});

REGISTER_STOP("arenas", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Town/ArenaInfo");
    game.WaitFor("ARENAINFO_WINDOW/Current");
    game.Wait(0.6);
});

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
