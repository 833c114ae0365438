// Playing captures with the driver, for stops and tests:
//
//   game.Reach("map");
//   CaptureStops::Catch(game); // Back on the map, with one more card.
#pragma once

#include "driver/driver.h"

namespace CaptureStops {

void OpenEngageWindow(Driver& game); // Walks to the nearest alien and taps it.
void Engage(Driver& game);           // From that window until the alien can be shot at.
void FireAimedShot(Driver& game);    // Waits for the crosshair to pass the critical spot.
void Defeat(Driver& game);           // Until "tap to continue".
void WaitForMap(Driver& game);

void Catch(Driver& game); // All of it, from the map and back.

} // namespace CaptureStops
