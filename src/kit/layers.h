// The layers of scene objects, for camera culling masks and raycast masks. Templates name them by their numbers.
#pragma once

#include <cstdint>

namespace KSGlobalDefine {

constexpr int LAYER_DEFAULT = 0;
constexpr int LAYER_UI = 5;

constexpr int LAYER_BATTLE_SCENE = 8;
constexpr int LAYER_UNIT = 10;
constexpr int LAYER_DEPLOY_AREA = 11; // the field's collider for touches
constexpr int LAYER_BATTLE_PREPARE_SCENE = 12;

constexpr int LAYER_ALIEN_PICK_UP = 14; // what can be tapped on the map
constexpr int LAYER_ZOOM_IN = 15;       // the map object that the camera has zoomed in on
constexpr int LAYER_CAPTURE_BATTLE = 16;
constexpr int LAYER_MODEL_UI = 18; // models shown in windows
constexpr int LAYER_AR_MODEL_UI = 19;
constexpr int LAYER_FACE = 20; // the avatar, for the camera that takes its portrait

constexpr int LAYER_VIEWS = 21;  // the first of the SceneView layers; each view takes one
constexpr int LAYER_UNSEEN = 31; // past the last one: models that wait for a free view

// The mask of these layers, for a camera or a raycast.
template <class... Layers> constexpr std::uint32_t LayerMask(Layers... layers) { return ((1u << layers) | ...); }

} // namespace KSGlobalDefine
