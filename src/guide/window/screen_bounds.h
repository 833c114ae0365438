// Where the objects of the world appear on the screen, for hands, arrows and frames around them. Points are in pixels
// from the lower left corner, which are also the world positions of screen canvases.
#pragma once

#include "engine/graphics/drawing.h"

namespace Guides {

// The running capture's, or else the main one; null when there is none.
const Camera* SceneCamera();
std::optional<Vec2> PointOnScreen(const Camera& camera, Vec3 worldPosition); // Nullopt behind the camera.
// What the meshes of an active model cover; nullopt when it shows none.
std::optional<Rect> BoundsOnScreen(const Camera& camera, const SceneObject& model);

} // namespace Guides
