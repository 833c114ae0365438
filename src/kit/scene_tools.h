// Searching and changing trees of objects whose structure the code doesn't know, such as models.
#pragma once

#include "engine/core/scene_object.h"

namespace KSCoreTools {

// Depth-first search by name, the object itself included. None when nothing matches.
SceneObject* GetChildByEquals(SceneObject& root, std::string_view name);
std::vector<SceneObject*> GetChildsByEquals(SceneObject& root, std::string_view name);

void SetLayer(SceneObject& root, int layer);

// Where an object stands in the space of another, so that a panel can be put beside it.
Vec3 GetRelativePosition(const SceneObject& object, const SceneObject& space);

} // namespace KSCoreTools
