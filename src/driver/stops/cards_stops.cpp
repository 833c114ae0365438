#include "driver/stops.h"

REGISTER_STOP("cards", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("PageBar/Cards");
    game.WaitFor("DeckSlots/Content/#0");
    game.Wait(1); // The page slides in.
});

REGISTER_STOP("card-info", [](Driver& game) {
    game.Reach("cards");
    game.Tap("DeckSlots/#1");
    game.WaitFor("CARDINFO_WINDOW/Alien/#0");
    game.Wait(0.5);
});
