#include "coreobjects/global_string.h"
#include "driver/stops.h"
#include "kit/localization.h"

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
    const std::string openToAll = WLLocalization::Get(KSGlobalString::GUILD_CREATE_AUTO_ALLOW);
    for (int i = 0; game.IsShown("GuildPage/Search"); ++i) {
        game.Tap("Results/Guild " + std::to_string(i));
        game.WaitFor("GUILD_ACTIVITY_WINDOW/Members/Condition");
        if (game.IsShown("GUILD_ACTIVITY_WINDOW/Join") && game.Text("Members/Condition").starts_with(openToAll)) {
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
