// Playing on the map with the driver, for stops and tests of the features that begin there:
//
//   game.Reach("map");
//   MapStops::TapNearest(game, EPlayableLocationsType::Alien);
//   game.WaitFor("ENGAGE_WINDOW");
#pragma once

#include "driver/driver.h"
#include "geo/place.h"

namespace MapStops {

// The supply point, branch or shown alien nearest to the avatar; null when there is none.
SceneObject* Nearest(EPlayableLocationsType kind);

void GoTo(Driver& game, LatLng position); // Teleports, without triggering the speed limit.
void WalkTo(Driver& game, Vec3 point);    // Walks by holding the keys, to within two metres.
void Tap(Driver& game, const SceneObject& object);

enum class Travel
{
    Teleport,
    Walk
};

// Goes to the nearest of the kind and taps it.
SceneObject& TapNearest(Driver& game, EPlayableLocationsType kind, Travel travel = Travel::Teleport);

} // namespace MapStops
