#include "driver/stops.h"

// The guilds that a newcomer is offered.
REGISTER_STOP("guild-search", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("PageBar/Guild");
    game.WaitFor("GuildPage/Results/Guild 0");
    game.Wait(1);
});

// The chat of a guild that is open to everyone.
REGISTER_STOP("guild", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("PageBar/Guild");
    game.Wait(1);
    for (int i = 0; game.IsShown("GuildPage/Search"); ++i) {
        game.Tap("Results/Guild " + std::to_string(i));
        game.WaitFor("GUILD_ACTIVITY_WINDOW/Members/Condition");
        if (game.IsShown("GUILD_ACTIVITY_WINDOW/Join") && game.Text("Members/Condition").starts_with("Open")) {
            game.Tap("GUILD_ACTIVITY_WINDOW/Join");
            break;
        }
        game.Back();
        game.Wait(0.5);
    }
    game.WaitFor("GuildPage/Chat/Header");
    game.Wait(4); // The chat is fetched.
});

REGISTER_STOP("guild-info", [](Driver& game) {
    game.Reach("guild");
    game.Tap("Chat/Header");
    game.WaitFor("GUILD_ACTIVITY_WINDOW/Members/Member 0");
    game.Wait(0.6);
});
