// Models and icons of chests, lures, arenas and materials, and loading models in the background. Each is null if the
// content lacks it. Those of cards and units are in app/content/cast.h.
#pragma once

#include "engine/core/routine.h"
#include "engine/core/scene_object.h"
#include "engine/graphics/texture.h"

#include <functional>

namespace KSGameTools {

// By the Type of a ChestConfig.
Asset<Picture> Chest2Sprite(int type);
SceneObject* Chest2Instance(int type, SceneObject* parent);

// The parent's chest of that type, instantiated on first use. With manageActivity it is the only one shown.
SceneObject* GetChestObject(int type, SceneObject& parent, bool manageActivity);

SceneObject* Lure2Instance(std::string_view name, SceneObject* parent);

Asset<Picture> Arena2Sprite(int arena);

// The icon of the first material of that kind and rarity.
Asset<Picture> MaterialRarity2Sprite(bool weapon, int rarity);

// These place the model at the origin of the root, on its layer, and call back. They do nothing if the load fails, or
// if the root is destroyed meanwhile.
using OnModelLoaded = std::function<void(SceneObject&)>;
Routine LoadAssetAsync(std::string package, std::string name, Ref<SceneObject> root, OnModelLoaded onLoaded = nullptr);
Routine LoadAlienAsync(std::string name, Ref<SceneObject> root, OnModelLoaded onLoaded = nullptr);
Routine LoadAlienVFX(std::string name, Ref<SceneObject> root, OnModelLoaded onLoaded = nullptr); // needs a root

} // namespace KSGameTools
