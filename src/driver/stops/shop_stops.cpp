#include "datacenters/chests/chest_rules.h"
#include "datacenters/data_center.h"
#include "driver/stops.h"

REGISTER_STOP("shop", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("PageBar/Shop");
    game.Wait(2.5); // The banners' art loads.
});

// In the middle of the free chest's reveal, at its first card.
REGISTER_STOP("chest", [](Driver& game) {
    game.Reach("lobby");
    const std::int64_t now = Time::UtcSeconds();
    const ChestRules::FreeChests free = ChestRules::FreeChestsOf(DataCenter::Account(), now);
    if (free.Held == 0) // The player has opened them.
        game.SkipTime(static_cast<double>(free.NextAt - now + 1));
    game.Tap("FreeChest");
    game.WaitFor("OPEN_CHEST_WINDOW/Show/Reward/Face");
    for (game.Wait(1); !game.IsShown("Face/Card"); game.Wait(2.5))
        game.Tap("OPEN_CHEST_WINDOW/Next");
});
