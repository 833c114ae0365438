// After a purchase, its picture flies from the middle of the screen to where the player finds it.
#pragma once

#include "engine/graphics/texture.h"

enum class eFlyingIconVFX
{
    Lure,
    Card
};

void DoFlyingIconVFX(Asset<Texture> sprite, eFlyingIconVFX kind); // Any number at once.
