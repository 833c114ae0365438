#include "map/map_stops.h"

#include "driver/stops.h"
#include "engine/physics/collider.h"
#include "map/aliens/map_alien.h"
#include "map/ks_game_world.h"
#include "map/ks_maps_ext.h"
#include "map/location/gps_interface.h"
#include "map/playable/ks_playable.h"
#include "map/tiles/ks_dynamic_maps_service.h"
#include "map/view/ks_zoom_in.h"

#include <glm/gtc/quaternion.hpp>

namespace MapStops {

SceneObject* Nearest(EPlayableLocationsType kind)
{
    std::vector<SceneObject*> found;
    if (kind == EPlayableLocationsType::Alien)
        for (const MapAlien* alien : KSMapsExt::RootOf(kind).GetInChildren<MapAlien>())
            found.push_back(&alien->Object());
    else
        for (const KSPlayable* playable : KSMapsExt::RootOf(kind).GetInChildren<KSPlayable>())
            found.push_back(&playable->Object());
    const auto distance = [](const SceneObject* object) {
        return KSGameWorld::Instance->Avatar().DistanceTo(object->WorldPosition());
    };
    return found.empty() ? nullptr : *std::ranges::min_element(found, {}, distance);
}

void GoTo(Driver& game, LatLng position)
{
    KSMapsExt::GpsInterface().Teleport(position);
    game.WaitUntil("the avatar to arrive", [] { return !KSGameWorld::Instance->Avatar().IsMoveing(); });
}

void Tap(Driver& game, const SceneObject& object) { game.Tap(object.GetInChildren<Collider>().at(0)->Object()); }

SceneObject& TapNearest(Driver& game, EPlayableLocationsType kind)
{
    game.WaitUntil("something to tap on the map", [kind] { return Nearest(kind) != nullptr; });
    const Ref<SceneObject> object = Nearest(kind);
    const Vec3 aside = KSZoomIn::Instance->Object().Rotation() * Vec3(12, 0, 0);
    GoTo(game, KSMapsExt::ToLatLng(object->WorldPosition() + aside));
    game.Wait(2); // Its data arrives.
    Tap(game, *object);
    return *object;
}

} // namespace MapStops

REGISTER_STOP("map", [](Driver& game) {
    game.Reach("lobby");
    game.WaitUntil(
        "the map's tiles", [] { return !KSMapsExt::DynamicMapsService().Loading(); }, 90);
    game.WaitUntil(
        "the map's places", [] { return MapStops::Nearest(EPlayableLocationsType::Alien) != nullptr; }, 60);
    game.Wait(8); // The others appear one by one.
});
