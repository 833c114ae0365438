// Fits bodies into a camera's picture.
#pragma once

#include "engine/graphics/drawing.h"

// Moves a perspective camera, without turning it, to where the bodies are centred and fill this part of the picture's
// width or height. False, with nothing changed, when none of them draws anything in the world.
bool FrameInView(Camera& camera, const std::vector<Drawable*>& bodies, float aspect, float fill);
