// Alignment within a larger rectangle.
#pragma once

#include "engine/core/reflection/codec.h"

enum class Alignment
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight
};
inline EnumNames Names(Alignment)
{
    return {"top left", "top", "top right", "left", "center", "right", "bottom left", "bottom", "bottom right"};
}

// As a point of the rectangle: 0, 0 is the lower left corner, 1, 1 the upper right one.
inline Vec2 PointOf(Alignment alignment)
{
    const int column = static_cast<int>(alignment) % 3, row = static_cast<int>(alignment) / 3;
    return {static_cast<float>(column) / 2, 1 - static_cast<float>(row) / 2};
}
