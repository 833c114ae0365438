// After a purchase, its icon flies from the middle of the screen to the page that holds it.
#pragma once

#include "engine/graphics/texture.h"

enum class eFlyingIconVFX
{
    Lure,
    Card
};

void DoFlyingIconVFX(Asset<Texture> sprite, eFlyingIconVFX kind); // Any number can fly at once.
