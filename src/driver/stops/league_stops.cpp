#include "coreobjects/records/player/account.h"
#include "datacenters/game_config.h"
#include "driver/stops.h"

static void EnterLeaguePage(Driver& game)
{
    game.Reach("lobby");
    game.EditAccount([](CoreObjects::Account& account) {
        account.HighestTrophy(KSGameConfigDataCenter::GConfig().EnableLeague());
        account.Gold(account.Gold() + 1000);
        account.Diamond(account.Diamond() + 1000);
    });
    game.Tap("PageBar/League");
    game.Wait(0.6);
    if (game.IsShown("LEAGUE_REWARD_REDEEM_WINDOW")) { // The player's last league is over.
        game.Tap("LEAGUE_REWARD_REDEEM_WINDOW/Redeem");
        game.WaitFor("LeaguePage/Open");
    }
}

// A league that has been running for some hours, with its ranking. The player has joined it.
REGISTER_STOP("league", [](Driver& game) {
    EnterLeaguePage(game);
    const bool hasBegun = game.IsShown("Players/Score");
    if (!game.IsShown("LeaguePage/MyLeague")) {
        game.Tap("Results/League 0/Join");
        game.Tap("LEAGUE_JOIN_WINDOW/Join");
        game.WaitFor("LeaguePage/MyLeague");
    }
    if (!hasBegun) {
        game.SkipTime(6 * 60 * 60);
        game.Tap("PageBar/Town");
        game.Tap("PageBar/League");
        game.Wait(0.6);
    }
    game.WaitFor("Players/Score");
    game.Wait(0.6);
});

REGISTER_STOP("league-search", [](Driver& game) {
    EnterLeaguePage(game);
    game.Tap("LeaguePage/SearchTab");
    game.Wait(2); // Until the goods have flown to their counters.
});

REGISTER_STOP("league-create", [](Driver& game) {
    EnterLeaguePage(game);
    game.Tap("LeaguePage/Open");
    game.PointOf("LEAGUE_CREATE_WINDOW/Create");
});
