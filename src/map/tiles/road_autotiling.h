// Autotiling of roads on a grid: which of the 47 pieces a cell shows, by its occupied neighbours.
// The shipped game doesn't use it.
#pragma once

#include <span>

namespace KS2DRoadTile {

// clang-format off
enum class TILE_TYPE
{
    SINGLE, ENDTOP, ENDRIGHT, ENDDOWN, ENDLEFT, SIDES_UPDOWN, SIDES_LEFTRIGHT,
    CORNER_UR, CORNER_DR, CORNER_DL, CORNER_UL,
    JUNCTION_ULR, JUNCTION_RUD, JUNCTION_DLR, JUNCTION_LUD, CRISSING,
    FULL, ONESIDE_UP, ONESIDE_DOWN, ONESIDE_RIGHT, ONESIDE_LEFT,
    CORNER2_UR, CORNER2_DR, CORNER2_DL, CORNER2_UL,
    JUNCTION2_ULR, JUNCTION2_RUD, JUNCTION2_DLR, JUNCTION2_LUD,
    JUNCTION3_ULR, JUNCTION3_RUD, JUNCTION3_DLR, JUNCTION3_LUD,
    CRISSING2_LT, CRISSING2_RT, CRISSING2_RD, CRISSING2_LD,
    CRISSING3_LT, CRISSING3_RT, CRISSING3_RD, CRISSING3_LD,
    CROSSING4_LTRD, CROSSING4_RTLD, CROSSING5_LTRT, CROSSING5_RTRD, CROSSING5_RDLD, CROSSING5_LDLT,
    MAX
};
// clang-format on

// Bits: left, top, right, down and the diagonals between them.
enum Neighbour : unsigned
{
    LT = 1,
    T = 2,
    RT = 4,
    L = 8,
    R = 16,
    LD = 32,
    D = 64,
    RD = 128
};

TILE_TYPE GetTileType(unsigned neighbours);

// Cells are numbered row by row from the top. Cells outside the grid count as empty.
TILE_TYPE CheckTile(int cell, std::span<const int> occupied, int rows, int columns);

} // namespace KS2DRoadTile
