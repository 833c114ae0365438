// Quality settings that the renderer follows.
#pragma once

#include <limits>

namespace Quality {

// Metres from the camera within which surfaces receive shadows. 0 skips the shadow pass.
inline float ShadowDistance = std::numeric_limits<float>::infinity();
// Mip levels that are skipped in textures uploaded from now on: 1 is half the size, 2 a quarter.
inline int TextureLimit = 0;
// In pixels. A wider window is rendered at this width and scaled up.
inline int MaxScreenWidth = std::numeric_limits<int>::max();

} // namespace Quality
