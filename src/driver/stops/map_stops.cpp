/*
 * Moves the avatar about the map and taps what lies there, for stops that open a place's panel.
 * TapNearest ties the helpers together: it waits until Nearest finds an object, travels by GoTo or
 * WalkTo, and then taps it. The stops build on one another through Reach: "place-report" goes on
 * from "supply", which like "branch" goes on from "map". "avatar" starts from the lobby and needs
 * no map.
 */
#include "driver/stops/map_stops.h"

#include "driver/stops.h"
#include "engine/physics/collider.h"
#include "kit/guide_flags.h"
#include "kit/saved_keys.h"
#include "map/aliens/map_alien.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"
#include "map/map_world.h"
#include "map/playable/playable_supply.h"
#include "map/tiles/tile_streaming.h"
#include "map/view/map_camera.h"
#include "map/view/zoom_in.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

namespace MapStops {

SceneObject* Nearest(EPlayableLocationsType kind)
{
    std::vector<SceneObject*> found;
    if (kind == EPlayableLocationsType::Alien)
        for (const MapAlien* alien : KSMapsExt::RootOf(kind).GetInChildren<MapAlien>())
            found.push_back(&alien->Object());
    else
        for (const KSPlayable* playable : KSMapsExt::RootOf(kind).GetInChildren<KSPlayable>()) {
            // The cast gives null for a playable that isn't a supply, and such a one is kept. A
            // supply whose Launch() is true is passed over.
            const auto* const supply = dynamic_cast<const KSPlayableSupply*>(playable);
            if (!supply || !supply->Launch())
                found.push_back(&playable->Object());
        }
    const auto distance = [](const SceneObject* object) {
        return KSGameWorld::Instance->Avatar().DistanceTo(object->WorldPosition());
    };
    // For an empty list min_element returns the end, which must not be dereferenced.
    return found.empty() ? nullptr : *std::ranges::min_element(found, {}, distance);
}

static void WaitForAvatar(Driver& game)
{
    game.WaitUntil("the avatar to arrive", [] { return !KSGameWorld::Instance->Avatar().IsMoveing(); });
}

void GoTo(Driver& game, LatLng position)
{
    KSMapsExt::GpsInterface().Teleport(position);
    WaitForAvatar(game);
}

void WalkTo(Driver& game, Vec3 point)
{
    constexpr double CloseEnough = 2; // Metres; more than a step.
    constexpr double PressSeconds = 0.1, MaxSeconds = 180;
    for (double walked = 0;; walked += PressSeconds) {
        // Measured anew on each turn, so that the walk corrects itself when a step goes astray.
        const glm::dvec2 way =
            Geo::LocalFrame(KSMapsExt::GpsInterface().CurrentLatLng()).ToLocal(KSMapsExt::ToLatLng(point));
        const double yaw = glm::radians(KSGameWorld::Instance->CameraController().CurrentAngle);
        // Turns the offset into the camera's view, where y is forward and x is to the right. With
        // the camera at 90 degrees, a goal at (10, 0) becomes (0, 10), so W is held.
        const glm::dvec2 left(way.x * std::cos(yaw) - way.y * std::sin(yaw),
                              way.x * std::sin(yaw) + way.y * std::cos(yaw));
        // Adds up the time that keys were held, about 1800 presses of 0.1 seconds, rather than the
        // time on the clock.
        if (walked > MaxSeconds)
            game.Fail("The walk didn't reach its goal");
        // One axis at a time: sideways steps begin once the goal is at most two metres ahead or
        // behind. The tolerance holds for each axis by itself.
        if (std::abs(left.y) > CloseEnough)
            game.HoldKey(left.y > 0 ? 'W' : 'S', PressSeconds);
        else if (std::abs(left.x) > CloseEnough)
            game.HoldKey(left.x > 0 ? 'D' : 'A', PressSeconds);
        else
            break;
    }
    WaitForAvatar(game);
}

void Tap(Driver& game, const SceneObject& object) { game.Tap(object.GetInChildren<Collider>().at(0)->Object()); }

SceneObject& TapNearest(Driver& game, EPlayableLocationsType kind, Travel travel)
{
    constexpr double NextAliens = 15 * 60; // The player may have caught all that were there.
    game.WaitUntil(
        "something to tap on the map", [kind] { return Nearest(kind) != nullptr; }, NextAliens);
    // A Ref, because the object can be destroyed during the journey or the wait for its data. The
    // check before the tap then finds it null.
    const Ref<SceneObject> object = Nearest(kind);
    if (travel == Travel::Walk)
        WalkTo(game, object->WorldPosition());
    else
        GoTo(game, KSMapsExt::ToLatLng(object->WorldPosition()));
    game.Wait(2); // Waits for its data.
    if (!object)
        game.Fail("What was to be tapped has left the map");
    Tap(game, *object);
    return *object;
}

} // namespace MapStops

REGISTER_STOP("map", [](Driver& game) {
    game.Reach("lobby");
    game.WaitUntil(
        "the map's tiles", [] { return !KSMapsExt::DynamicMapsService().Loading(); }, 90);
    // A branch stands for all places here: once one is found, the map has begun to fill.
    game.WaitUntil(
        "the map's places", [] { return MapStops::Nearest(EPlayableLocationsType::Branch) != nullptr; }, 60);
    game.Wait(8); // The others appear one by one.
});

REGISTER_STOP("supply", [](Driver& game) {
    game.Reach("map");
    MapStops::TapNearest(game, EPlayableLocationsType::Supply);
    game.PointOf("SUPPLY_UI/PickUp");
    game.Wait(1);
});

REGISTER_STOP("place-report", [](Driver& game) {
    game.Reach("supply");
    game.Tap("SUPPLY_UI/Report");
    game.PointOf("REPORT_BADPOINT_WINDOW/Private");
    game.Wait(1);
});

REGISTER_STOP("branch", [](Driver& game) {
    GuideFlags::Close(KSGlobalDefine::SAVEKEY_BRANCH_UNLOCKED); // As after three stages of the campaign.
    game.Reach("map");
    MapStops::TapNearest(game, EPlayableLocationsType::Branch);
    game.PointOf("BRANCH_UI/Fight");
    game.Wait(1);
});

REGISTER_STOP("avatar", [](Driver& game) {
    game.Reach("lobby");
    game.Tap("PageBar/Avatar");
    game.Tap("AvatarPage/Tabs/Apparel");
    game.Tap("AvatarPage/Item 2");
    game.Wait(1);
});
