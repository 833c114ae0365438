#include "app/module_manager.h"
#include "driver/stops.h"
#include "driver/stops/battle_stops.h"
#include "lobby/lobby_popups.h"
#include "ui/scene_guide.h"
#include "ui/windows/window_manager.h"

static bool IsIn(WLModuleManager::Modules module) { return WLModuleManager::Instance->IsIn(module); }

// The lobby with its start-up popups still open. A match that was left and still goes on is played to its end first.
REGISTER_STOP("welcome", [](Driver& game) {
    const bool isStarting = !WLModuleManager::Instance;
    game.Launch();
    if (isStarting) {
        game.WaitUntil("the lobby or a match",
                       [] { return IsIn(WLModuleManager::LOBBY) || IsIn(WLModuleManager::BATTLE); });
        if (IsIn(WLModuleManager::BATTLE)) {
            BattleStops::PlayToEnd(game);
            game.Tap("BATTLE_RESULT/Continue");
        }
    }
    game.WaitUntil("the lobby", [] { return IsIn(WLModuleManager::LOBBY); });
    game.Wait(1); // The loading screen fades out.
});

// The popups are closed with the back key, so that nothing is claimed. Lessons that are due wait for the next lobby.
REGISTER_STOP("lobby", [](Driver& game) {
    constexpr int MaxPopups = 12;
    game.Reach("welcome");
    for (int i = 0; i < MaxPopups && LobbyPopups::IsRunning(); ++i) {
        UIGuide::StopCurrent();
        if (UIGenericWindow* const window = UIWindowManager::Instance->TopWindow())
            window->CanLeave() ? game.Back() : window->Close(); // The player has to claim a season's rewards.
        game.Wait(1);
    }
    UIGuide::StopCurrent();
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
