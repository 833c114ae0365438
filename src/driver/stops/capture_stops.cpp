#include "driver/stops/capture_stops.h"

#include "app/module_manager.h"
#include "capture/actors/alien.h"
#include "capture/actors/weapon.h"
#include "capture/capture_utility.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "driver/stops.h"
#include "driver/stops/map_stops.h"

namespace CaptureStops {

void OpenEngageWindow(Driver& game)
{
    MapStops::TapNearest(game, EPlayableLocationsType::Alien, MapStops::Travel::Walk);
    game.WaitFor("ENGAGE_WINDOW/Engage");
}

void Engage(Driver& game)
{
    game.Tap("ENGAGE_WINDOW/Engage");
    game.WaitUntil("the fight", [] {
        return CaptureUtility::IsCaptureTargetAvailable() && KSCaptureWorld::Instance->Gun()->IsReady();
    });
}

void FireAimedShot(Driver& game)
{
    const auto isOver = [] { return KSCaptureWorld::UI().IsGameOver(); };
    game.WaitUntil("the fire button", [&] { return isOver() || game.IsShown("CAPTURE_UI/Fire"); });
    if (isOver())
        return;
    const Vec2 button = game.PointOf("CAPTURE_UI/Fire");
    game.WaitUntil("a clear shot", [&] {
        return isOver() || (KSCaptureWorld::Instance->Gun()->IsReady() &&
                            CaptureUtility::GetAttackWeaknessType() == static_cast<int>(KSWeakness::EType::Critical));
    });
    if (!isOver())
        game.TapAt(button);
}

void Defeat(Driver& game)
{
    while (!KSCaptureWorld::UI().IsGameOver()) {
        FireAimedShot(game);
        game.Wait(0.6);
    }
    game.WaitFor("CAPTURE_UI/Continue");
}

void WaitForMap(Driver& game)
{
    game.WaitUntil("the lobby", [] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
}

static void WinNearest(Driver& game)
{
    OpenEngageWindow(game);
    Engage(game);
    Defeat(game);
    game.Tap("CAPTURE_UI/Continue");
    game.WaitFor("YouWin/Reward");
}

void Catch(Driver& game)
{
    WinNearest(game);
    game.Tap("YouWin/Leave");
    WaitForMap(game);
}

} // namespace CaptureStops

REGISTER_STOP("engage", [](Driver& game) {
    game.Reach("map");
    CaptureStops::OpenEngageWindow(game);
    game.Wait(1);
});

// The second shot is in flight.
REGISTER_STOP("capture", [](Driver& game) {
    game.Reach("engage");
    CaptureStops::Engage(game);
    CaptureStops::FireAimedShot(game);
    game.Wait(0.4);
    CaptureStops::FireAimedShot(game);
});

REGISTER_STOP("caught", [](Driver& game) {
    game.Reach("map");
    CaptureStops::WinNearest(game);
    game.Wait(3);
});
