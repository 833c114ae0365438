// Instantiates the map's templates, on the layer of their parent. Null where the content lacks one.
#pragma once

#include "engine/core/assets/templates.h"

namespace MapAssets {

SceneObject* Spawn(const Asset<Template>& original, SceneObject& parent);
SceneObject* Spawn(std::string_view name, SceneObject& parent);     // From resource/scene.
SceneObject* SpawnLure(std::string_view name, SceneObject& parent); // From resource/lure.

} // namespace MapAssets
