// The screen point that hits an object. The objects are found by path: see kit/tools/object_query.h.
#pragma once

#include "kit/tools/object_query.h"

#include <optional>

namespace ObjectQuery {

// In pixels from the upper left corner of the screen; nullopt when no camera shows it, on the screen or in an image.
std::optional<Vec2> ScreenPointOf(const SceneObject& object); // The centre of its rectangle or collider, or its origin.
std::optional<Vec2> ScreenPointOf(Vec3 worldPosition);        // Through the main camera.

struct TapTarget
{
    std::optional<Vec2> Point; // Where a tap reaches the object.
    std::string Obstacle;      // Otherwise, what blocks it.
};
TapTarget TapTargetOf(const SceneObject& object);

} // namespace ObjectQuery
