// From a point of the screen to what lies there on the canvases.
#pragma once

#include "engine/core/math.h"

#include <optional>

class SceneObject;

// Where the screen's point (in pixels from its upper left corner) lies on a UI object, in the object's own units. None
// when no camera sees the object there.
std::optional<Vec2> PointOn(const SceneObject& object, Vec2 screenPoint);

// The foremost UI object there that takes hits; none when there is none.
SceneObject* ObjectAt(Vec2 screenPoint);
