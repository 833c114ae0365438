// Resized copies of a picture, by nearest or by bilinear sampling. The shipped game doesn't use them.
#pragma once

#include "engine/graphics/texture.h"

namespace KSTextureScale {

std::shared_ptr<Picture> Point(const Picture& picture, int width, int height);
std::shared_ptr<Picture> Bilinear(const Picture& picture, int width, int height);

} // namespace KSTextureScale
