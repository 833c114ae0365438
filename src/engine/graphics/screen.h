// The screen that the program draws on, as the UI and the game see it: in a window, offscreen, or simulated by a test.
#pragma once

#include "engine/core/math.h"

namespace Screen {

Vec2 Size(); // In pixels.
void Size(Vec2 pixels);

// The part without notches and rounded corners, in pixels from the upper left.
Rect SafeArea();
void SafeArea(Rect area); // An empty one is the whole screen.

// Whether edges are to be smoothed: by multisampling, where the device can afford it.
bool AntiAliasing();
void AntiAliasing(bool on);
bool CanMultisample();
void CanMultisample(bool can); // Set by the display.

} // namespace Screen
