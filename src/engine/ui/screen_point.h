// From a point of the screen to what lies there on the canvases and in the world.
#pragma once

#include "engine/graphics/drawing.h"

#include <optional>

// Where the screen's point (in pixels from its upper left corner) lies on a UI object, in the object's own units. None
// when no camera sees the object there.
std::optional<Vec2> PointOn(const SceneObject& object, Vec2 screenPoint);

// Hit test: the frontmost UI object there, or none.
SceneObject* ObjectAt(Vec2 screenPoint);

// What a pointer there meets: the interface first, then the colliders that a camera with a PhysicsRaycaster shows, on
// the screen itself or in the image that was hit.
SceneObject* PointerTargetAt(Vec2 screenPoint);

// None when the point lies outside of what the camera shows on the screen.
std::optional<Camera::Ray> RayOf(const Camera& camera, Vec2 screenPoint);
