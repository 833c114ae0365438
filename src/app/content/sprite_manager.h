// The sprites that tables and code name: content/pictures/common.
#pragma once

#include "engine/graphics/texture.h"

namespace KSSpriteManager {

// Null if there is no such sprite.
inline Asset<Picture> GetSprite(std::string_view name)
{
    return name.empty() ? nullptr : LoadAsset<Picture>("common/" + std::string(name));
}

} // namespace KSSpriteManager
