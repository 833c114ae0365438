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

void GoTo(Driver& game, LatLng position); // Without a walk, and without speeding.
void Tap(Driver& game, const SceneObject& object);

// Goes to the nearest of the kind and taps it.
SceneObject& TapNearest(Driver& game, EPlayableLocationsType kind);

} // namespace MapStops
