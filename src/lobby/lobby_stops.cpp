#include "app/wl_module_manager.h"
#include "driver/stops.h"

REGISTER_STOP("lobby", [](Driver& game) {
    game.Launch();
    game.WaitUntil("the lobby", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
    game.Wait(1); // The loading screen fades out.
});
