// Frames models in a camera's view.
#pragma once

#include "engine/graphics/drawing.h"

// Moves a perspective camera, without rotating it, so that the models are centred and fill this fraction of the view's
// width or height. False, with nothing changed, when none of them draws anything in the world.
bool FrameInView(Camera& camera, const std::vector<Drawable*>& bodies, float aspect, float fill);
