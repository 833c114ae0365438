// Placing, finding and removing scene objects, and the screen size in UI units. More such helpers are in
// kit/tools/scene_tools.h.
#pragma once

#include "engine/core/scene_object.h"

namespace KSGameTools {

// Puts the object at the origin of the parent (null: of the world), unrotated and unscaled. With setLayer it and its
// descendants take the parent's layer.
void LocateParent(SceneObject& object, SceneObject* parent, bool setLayer);

// Detaches and hides the object immediately; it is destroyed at the end of the frame.
void DetachAndDestroy(SceneObject* object);

// By paths from the top of the world. The parent must be active.
SceneObject* Find(std::string_view parentPath, std::string_view path, bool includeInactive);

// Scaled to a width of 900.
Vec2 GetScaledScreenSize();
Rect GetScaledSafeArea();

} // namespace KSGameTools
