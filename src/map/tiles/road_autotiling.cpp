/*
 * Finds which piece of road a cell shows. CheckTile gathers the eight cells around it into a bit
 * mask, and GetTileType drops the diagonals that make no difference and looks the rest up in a
 * table. The index found there is the enum value, so the table must keep the order of TILE_TYPE.
 */
#include "map/tiles/road_autotiling.h"

#include <algorithm>

namespace KS2DRoadTile {

TILE_TYPE GetTileType(unsigned neighbours)
{
    constexpr unsigned Cross = L | T | R | D;
    // In the order of TILE_TYPE, a line here for each line there.
    // clang-format off
    constexpr unsigned Patterns[] = {
        0, D, L, T, R, T | D, L | R,
        T | R, D | R, D | L, T | L,
        T | L | R, R | T | D, D | L | R, L | T | D, Cross,
        Cross | LT | RT | LD | RD, L | R | D | LD | RD, L | R | T | LT | RT, T | D | L | LT | LD, T | D | R | RT | RD,
        T | R | RT, D | R | RD, D | L | LD, T | L | LT,
        T | L | R | LT, R | T | D | RT, D | L | R | RD, L | T | D | LD,
        T | L | R | RT, R | T | D | RD, D | L | R | LD, L | T | D | LT,
        Cross | LT, Cross | RT, Cross | RD, Cross | LD,
        Cross | RT | RD | LD, Cross | LT | RD | LD, Cross | LT | RT | LD, Cross | LT | RT | RD,
        Cross | LT | RD, Cross | RT | LD, Cross | LT | RT, Cross | RT | RD, Cross | RD | LD, Cross | LD | LT,
    };
    // clang-format on
    static_assert(std::size(Patterns) == static_cast<std::size_t>(TILE_TYPE::MAX));

    // A diagonal counts only between two occupied sides.
    for (const auto& [corner, sides] : {std::pair(LT, L | T), {RT, R | T}, {LD, L | D}, {RD, R | D}})
        if ((neighbours & sides) != sides)
            neighbours &= ~corner;
    // T | R | RT is 22, found at index 21: CORNER2_UR. T | RT has lost its diagonal by now, for
    // want of R, and gives ENDDOWN.
    return static_cast<TILE_TYPE>(std::ranges::find(Patterns, neighbours & 0xff) - Patterns);
}

TILE_TYPE CheckTile(int cell, std::span<const int> occupied, int rows, int columns)
{
    unsigned neighbours = 0, bit = LT;
    for (int row = cell / columns - 1; row <= cell / columns + 1; ++row)
        for (int column = cell % columns - 1; column <= cell % columns + 1; ++column) {
            const bool isInside = row >= 0 && row < rows && column >= 0 && column < columns;
            // The centre has no bit, so it is skipped without a shift. The test for being inside
            // matters in a grid one column wide, where the place to the upper right of cell 1 also
            // computes to 1.
            if (isInside && row * columns + column == cell)
                continue;
            if (isInside && std::ranges::count(occupied, row * columns + column) > 0)
                neighbours |= bit;
            bit <<= 1;
        }
    return GetTileType(neighbours);
}

} // namespace KS2DRoadTile
