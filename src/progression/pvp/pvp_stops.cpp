#include "driver/stops.h"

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
