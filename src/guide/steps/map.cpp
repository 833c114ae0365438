// Statements and executions for the map, and for what the device has to allow.
#include "app/location_permission.h"
#include "app/platform.h"
#include "engine/graphics/stage.h"
#include "guide/machine/finders.h"
#include "guide/machine/guide_function.h"
#include "guide/machine/guide_machine.h"
#include "guide/steps/find_window.h"
#include "guide/window/guide_window.h"
#include "kit/tools/object_query.h"
#include "lobby/lobby.h"
#include "map/aliens/mission_aliens.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/playable/playable_manager.h"
#include "map/view/map_camera.h"

#include <cmath>
#include <glm/geometric.hpp>

namespace Guides {

namespace {

// Staging

void LockGps(bool lock)
{
    if (!KSGameWorld::Instance) // The lock has gone with the map.
        return;
    KSMapsExt::GpsInterface().LockGps = lock;
    // Done on unlocking only: locking follows LookAtStage, whose view a camera update could undo.
    if (!lock)
        KSGameWorld::Instance->CameraController().ForceUpdateCamera();
}

enum class GpsLock
{
    UnLock,
    Lock
};
EnumNames Names(GpsLock) { return {"UnLock", "Lock"}; }

// A still view of the avatar from the south, in which a guide can arrange things.
void LookAtStage()
{
    // Expects the map to be loaded, as the game world is used here without a check.
    SceneObject& camera = KSGameWorld::Instance->CameraController().Object();
    const Vec3 avatar = KSGameWorld::Instance->Avatar().Object().WorldPosition();
    // The camera stands 79.58 above and 106.87 behind the avatar, which therefore lies about 36.7
    // degrees below the horizontal. The camera tilts down by just 21.055 degrees, so the avatar
    // appears below the middle of the picture and leaves room beyond it.
    camera.WorldPosition(avatar + Vec3(0, 79.58089f, -106.8687f));
    camera.Euler({21.055f, 0, 0});
}

GUIDE_EXECUTION(GuideExecutionMapGps, ("UseType"), [](GpsLock use) {
    LookAtStage();
    LockGps(use == GpsLock::Lock);
    // Locking registers its own undo. GuideExecutionSupplyGesture uses the same key, "Gps", and
    // puts it back at its end. The undo may come after the map has gone, which LockGps checks for.
    if (use == GpsLock::Lock)
        UIGuideMachine::Instance->Changed("Gps", [] { LockGps(false); });
    Log::Info(Format("[Guide] Gps Lock set {0} !!", Names(use)[static_cast<int>(use)]));
});

enum class PlacesStep
{
    Active_Enable,
    Active_Disable
};
EnumNames Names(PlacesStep) { return {"Active_Enable", "Active_Disable"}; }

void ShowPlaces(const Ref<SceneObject>& places, bool show)
{
    // The lock is the reverse of the visibility, so hiding a group and stopping further loading go
    // together, and so do showing and releasing.
    KSPlayableManager::Instance->LockPlayable = !show;
    SetActive(places, show);
}

// Shows or hides a group of places, and loads no others meanwhile. An inactive group is found below its parent.
GUIDE_EXECUTION(GuideExecutionMapPlayableSetting, ("Operation", "ParentFinder", "Finder"),
                [](PlacesStep operation, ObjectFinder parentFinder, ObjectFinder finder) {
                    Ref<SceneObject> places = finder.FindGameObject();
                    // The parent is searched only if the finder itself found nothing. The finder's
                    // path is then taken as a path below that parent.
                    if (const SceneObject* const parent = places ? nullptr : parentFinder.FindGameObject())
                        places = parent->Find(finder.Path());
                    if (!places)
                        return;
                    ShowPlaces(places, operation == PlacesStep::Active_Enable);
                    // Hiding alone needs an undo. It keeps the reference found now, because the
                    // hidden group couldn't be found by its path later.
                    if (operation == PlacesStep::Active_Disable)
                        UIGuideMachine::Instance->Changed("Places", [places] { ShowPlaces(places, true); });
                });

// Puts one alien before the avatar and the others out of sight, and waits until the player has tapped it.
GUIDE_EXECUTION(GuideExecutionAlienGesture, ("TargetPath", "m_TargetPosX", "m_TargetPosY", "m_TargetPosZ"),
                [](ObjectFinder finder, float x, float y, float z) -> Routine {
                    // The object may still have to be created; after this wait the finder is
                    // expected to yield it, and the code below uses it without a check.
                    co_await WaitForObject(finder);
                    LookAtStage();
                    const Ref<SceneObject> alien = finder.FindGameObject();
                    const Vec3 avatar = KSGameWorld::Instance->Avatar().Object().WorldPosition();
                    std::vector<std::pair<Ref<SceneObject>, Vec3>> places;
                    // Goes through the alien's siblings and the alien itself, so that its old
                    // place is remembered too.
                    for (std::size_t i = 0; i < alien->Parent()->ChildCount(); ++i) {
                        SceneObject& other = alien->Parent()->Child(i);
                        places.emplace_back(other, other.Position());
                        // The camera stands 106.87 behind the avatar, so this point is about 7
                        // ahead of it but 100 to the side, outside the staged view.
                        other.WorldPosition(avatar + Vec3(-100, 0, -100));
                    }
                    KSMissionManager::Instance->KeepsAliens = true;
                    // The undo gets its own copy of the list. It checks the mission manager and
                    // each alien, since either may have gone with the map, and restores through
                    // Position, the same accessor that the places were read with.
                    UIGuideMachine::Instance->Changed("Aliens", [places] {
                        if (KSMissionManager::Instance)
                            KSMissionManager::Instance->KeepsAliens = false;
                        for (const auto& [moved, place] : places)
                            if (moved)
                                moved->Position(place);
                    });
                    // Must follow the loop, which has moved this alien away with the others. The
                    // step's x, y and z are an offset from the avatar.
                    alien->WorldPosition(avatar + Vec3(x, y, z));
                    co_await UIGuideWindow::Instance->ShowAlienGesture(alien);
                });

// Turns the map's camera towards the nearest branch.
GUIDE_STATEMENT(GuideStatementFaceToClosestBranch, (), [] {
    const Vec3 avatar = KSGameWorld::Instance->Avatar().Object().WorldPosition();
    const SceneObject& branches = KSMapsExt::RootOf(EPlayableLocationsType::Branch);
    std::optional<Vec3> closest; // From the avatar.
    for (std::size_t i = 0; i < branches.ChildCount(); ++i) {
        const Vec3 way = branches.Child(i).WorldPosition() - avatar;
        // Compares full lengths, height included. Of two branches equally far away the first one
        // stays.
        if (!closest || glm::length(way) < glm::length(*closest))
            closest = way;
    }
    if (!closest)
        return Log::Warning("GuideStatementFaceToClosestBranch: Unable to find any closest Branch.");
    KSCameraController& camera = KSGameWorld::Instance->CameraController();
    // With x before z the angle counts from the z axis towards x: a way of (10, 0, 10) gives 45
    // degrees, and (10, 0, 0) gives 90. Height plays no part in it.
    camera.CurrentAngle = glm::degrees(std::atan2(closest->x, closest->z));
    camera.ForceUpdateCamera();
});

GUIDE_STATEMENT(GuideStatementUnLockBranchPerformance, (), KSMapsExt::UnlockAllBranchFTUE);

// The device

GUIDE_EXECUTION(GuideExecutionStartLocationService, (), [] { KSMapsExt::GpsInterface().StartLocationService(); });
GUIDE_EXECUTION(GuideExecutionLocationPermission, (), []() -> Routine {
    if (Program::ShouldAskPermission()) // After a refusal it would leave the game for the settings.
        Program::CheckAndRequestPermission();
    // When nothing has to be asked, this condition holds from the start and the step just goes on.
    co_await Until([] { return !Program::ShouldAskPermission(); });
});
GUIDE_EXECUTION(GuideExecutionOpenOSSetting, (), [] {
    // The platform may leave this function unset; the step then does nothing.
    if (Platform::Location.OpenAppSettings)
        Platform::Location.OpenAppSettings();
});
GUIDE_EXECUTION(GuideExecutionDeepLink, (), [] { UILobby::Instance->RegisterDeepLink(); });

} // namespace

} // namespace Guides
