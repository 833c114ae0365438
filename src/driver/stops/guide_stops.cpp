#include "driver/stops.h"

// The guide character greets a new player in the lobby.
REGISTER_STOP("guide", [](Driver& game) {
    game.PlayTutorial();
    game.Reach("welcome");
    game.WaitFor("Chat/Panel");
    game.Wait(3);
});
