// Resized copies of a picture, by nearest or by bilinear sampling.
#pragma once

#include "engine/graphics/texture.h"

namespace KSTextureScale {

std::shared_ptr<Picture> Point(const Picture& picture, int width, int height);
std::shared_ptr<Picture> Bilinear(const Picture& picture, int width, int height);

} // namespace KSTextureScale
