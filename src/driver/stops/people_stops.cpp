/*
 * Opens the windows about the player and other people, and waits for some of their content before
 * a short pause. "rename" goes on from "profile" and "invite" from "friends", while the others
 * start in the lobby.
 */
#include "driver/stops.h"

REGISTER_STOP("profile", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Strip/Profile");
    game.WaitFor("USER_WINDOW/Facts/Fact");
    game.Wait(0.6);
});

REGISTER_STOP("rename", [](Driver& game) {
    game.Reach("profile");
    game.Tap("USER_WINDOW/Rename");
    game.WaitFor("ModifyName_WINDOW/Input");
    game.Wait(0.6);
});

REGISTER_STOP("mail", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Right/Mail");
    // Waits for a mail's row rather than for the window, so the mailbox must not be empty.
    game.WaitFor("MAIL_WINDOW/List/Mails/Mail 0");
    game.Wait(0.6);
});

REGISTER_STOP("ranking", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Right/Leaderboard");
    game.WaitFor("LEADERBOARD_WINDOW/List/Rows/Rank 1");
    game.Wait(0.6);
});

REGISTER_STOP("friends", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Right/Recommend");
    game.WaitFor("RECOMMEND_WINDOW/Friends/List");
    game.Wait(0.8);
});

REGISTER_STOP("invite", [](Driver& game) {
    game.Reach("friends");
    game.Tap("RECOMMEND_WINDOW/Foot/Invite");
    game.WaitForMessage();
    game.Wait(0.4);
});
