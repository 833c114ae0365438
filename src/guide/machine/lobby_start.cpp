// The lobby's guide begins once the player has closed the gifts.
#include "lobby/lobby_popups.h"
#include "ui/scene_guide.h"

static Routine RunLobbyGuide()
{
    UIGuide::RunCurrent();
    co_return;
}
ADD_LOBBY_POPUP(Guide, RunLobbyGuide);
