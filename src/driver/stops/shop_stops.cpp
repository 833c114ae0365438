#include "driver/stops.h"

REGISTER_STOP("shop", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("PageBar/Shop");
    game.Wait(2.5); // The banners' art loads.
});

// In the middle of the free chest's reveal, at its first card.
REGISTER_STOP("chest", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("FreeChest");
    game.WaitFor("OPEN_CHEST_WINDOW/Show/Reward/Face");
    for (game.Wait(1); !game.IsShown("Face/Card"); game.Wait(2.5))
        game.Tap("OPEN_CHEST_WINDOW/Next");
});
