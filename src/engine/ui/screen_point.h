// Hit testing from a screen point, on the canvases and in the world.
#pragma once

#include "engine/graphics/drawing.h"

#include <optional>

// Converts a screen point (in pixels from the upper left corner) to a UI object's local units. Nullopt if no camera
// sees the object there.
std::optional<Vec2> PointOn(const SceneObject& object, Vec2 screenPoint);

// Hit test: the frontmost UI object there, or null.
SceneObject* ObjectAt(Vec2 screenPoint);

// What a pointer there hits: the UI first, then the colliders that a camera with a PhysicsRaycaster shows, on the
// screen itself or in the image that was hit.
SceneObject* PointerTargetAt(Vec2 screenPoint);

// Nullopt when the point lies outside of what the camera shows on the screen.
std::optional<Camera::Ray> RayOf(const Camera& camera, Vec2 screenPoint);
