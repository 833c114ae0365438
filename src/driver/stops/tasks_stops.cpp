/*
 * Opens the windows for missions, activities and news and waits for their content; "news" goes by
 * way of the "menu" stop, the others start in the lobby.
 */
#include "driver/stops.h"

REGISTER_STOP("missions", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Left/Missions");
    game.WaitFor("MISSION_WINDOW/Rows");
    game.Wait(1.5); // The rows come in one by one.
});

REGISTER_STOP("activities", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Left/Activity");
    game.WaitFor("ACTIVITY_WINDOW/Pages/Daily/Task 1");
    game.Wait(0.5);
});

REGISTER_STOP("news", [](Driver& game) {
    game.Reach("menu");
    game.Tap("Frame/News");
    game.WaitFor("NEWS_WINDOW/Titles");
    game.Wait(0.5);
});
