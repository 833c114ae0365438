#include "app/module_manager.h"
#include "capture/capture_world.h"
#include "datacenters/data_center.h"
#include "driver/follower.h"
#include "driver/stops.h"
#include "kit/guide_flags.h"

namespace {

// The lobby right after the training, where Juno greets the player.
void MeetJuno(Driver& game)
{
    game.PlayTutorial(true);
    game.Reach("welcome");
    game.WaitFor("Chat/Balloon");
}

} // namespace

REGISTER_STOP("guide", [](Driver& game) {
    MeetJuno(game);
    game.Wait(3);
});

// The first alien, which can't be missed.
REGISTER_STOP("first-capture", [](Driver& game) {
    MeetJuno(game);
    Follower(game).PlayUntil("the first capture", [&] { return game.IsShown("CAPTURE_UI/Fire"); });
    game.Wait(3);
});

// The tutorial is over: the player is on his own in the lobby.
REGISTER_STOP("graduated", [](Driver& game) {
    MeetJuno(game);
    Follower(game).PlayUntil("the end of the tutorial", [] { return GuideFlags::IsClosed("PveSummery"); });
    game.WaitUntil("the lobby", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
});
