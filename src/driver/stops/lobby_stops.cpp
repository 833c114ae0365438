#include "app/module_manager.h"
#include "driver/stops.h"
#include "lobby/lobby_popups.h"
#include "ui/windows/window_manager.h"

// The lobby with its start-up popups still open.
REGISTER_STOP("welcome", [](Driver& game) {
    game.Launch();
    game.WaitUntil("the lobby", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
    game.Wait(1); // The loading screen fades out.
});

// The popups are closed with the back key, so that nothing is claimed.
REGISTER_STOP("lobby", [](Driver& game) {
    constexpr int MaxPopups = 12;
    game.Reach("welcome");
    for (int i = 0; i < MaxPopups && LobbyPopups::IsRunning() && UIWindowManager::Instance->TopWindow(); ++i) {
        game.Back();
        game.Wait(1);
    }
});

// The portrait's menu.
REGISTER_STOP("menu", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Strip/Portrait");
    game.PointOf("USER_PANEL_ACTION_POPWINDOW/Settings");
});

REGISTER_STOP("settings", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("Strip/Settings");
    game.PointOf("SETTING_WINDOW/Close");
});
