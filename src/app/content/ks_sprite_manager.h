// The small pictures that tables and code name: content/pictures/common.
#pragma once

#include "engine/graphics/texture.h"

namespace KSSpriteManager {

// None when there is no such picture.
inline Asset<Picture> GetSprite(std::string_view name)
{
    return name.empty() ? nullptr : LoadAsset<Picture>("common/" + std::string(name));
}

} // namespace KSSpriteManager
