// The places that a new player is led to. There may be none near the player.
#include "app/tools/unlocks.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/window/guide_window.h"
#include "lobby/lobby.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/playable/playable_supply.h"
#include "map/view/map_camera.h"
#include "map/view/zoom_in.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

namespace Guides {

namespace {

// The nearest that could be picked up now; or null.
KSPlayableSupply* ReadySupply()
{
    if (!KSGameWorld::Instance)
        return nullptr;
    const KSMoveAvatar& avatar = KSGameWorld::Instance->Avatar();
    auto supplies = KSMapsExt::RootOf(EPlayableLocationsType::Supply).GetInChildren<KSPlayableSupply>();
    std::erase_if(supplies, [&](const KSPlayableSupply* supply) {
        return !avatar.ZonesAt(supply->Position()).Circle || !supply->Place()->Reward || supply->Launch();
    });
    const auto distance = [&](const KSPlayableSupply* supply) { return avatar.DistanceTo(supply->Position()); };
    return supplies.empty() ? nullptr : *std::ranges::min_element(supplies, {}, distance);
}

// The player sees the map, and isn't doing anything there.
bool IsMapIdle()
{
    return KSMapsExt::IsMapInFront() && KSZoomIn::Instance->IsIdle() && !UILobby::Instance->IsWorking();
}

GUIDE_TRIGGER(GuideTriggerMapIsIdle, (), IsMapIdle);
GUIDE_TRIGGER(GuideTriggerSupplyInReach, (), [] { return IsMapIdle() && ReadySupply() != nullptr; });

GUIDE_TRIGGER(GuideTriggerBranchesEarned, (), KSGameTools::IsTutorialAfterBranchUnlocked);
GUIDE_TRIGGER(GuideTriggerBranchOnMap, (), [] {
    return KSGameWorld::Instance && KSMapsExt::RootOf(EPlayableLocationsType::Branch).ChildCount() > 0;
});

// Turns the map's camera so that the supply point stands left of the avatar: the hand comes from there.
GUIDE_STATEMENT(GuideStatementFaceToSupply, (), [] {
    const KSPlayableSupply* const supply = ReadySupply();
    if (!supply)
        return;
    constexpr float Aside = 80;
    const Vec3 way = supply->Position() - KSGameWorld::Instance->Avatar().Object().WorldPosition();
    KSCameraController& camera = KSGameWorld::Instance->CameraController();
    camera.CurrentAngle = glm::degrees(std::atan2(way.x, way.z)) + Aside;
    camera.ForceUpdateCamera();
});

// Waits until the player has tapped the supply point.
GUIDE_EXECUTION(GuideExecutionSupplyGesture, (), []() -> Routine {
    const Ref<KSPlayableSupply> supply = ReadySupply();
    if (!supply)
        co_return;
    // The player stays within reach.
    KSMapsExt::GpsInterface().LockGps = true;
    UIGuideMachine::Instance->Changed("Gps", [] {
        if (KSGameWorld::Instance)
            KSMapsExt::GpsInterface().LockGps = false;
    });
    co_await UIGuideWindow::Instance->ShowAlienGesture(supply->Object());
    UIGuideMachine::Instance->PutBack("Gps");
});

} // namespace

} // namespace Guides
