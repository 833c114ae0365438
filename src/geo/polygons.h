// The areas of a tile: clipping and triangulation, and point-in-polygon tests.
#pragma once

#include "geo/vector_tile.h"

#include <array>

namespace Geo {

struct Polygon
{
    // The outline, clockwise when north is up, then its holes, anticlockwise.
    std::vector<TilePath> Rings;
    std::vector<std::array<TilePoint, 3>> Triangles; // Clockwise.
};

// The part of a feature that lies within its tile. Invalid polygons are skipped. May run on any thread.
std::vector<Polygon> Triangulate(const TileFeature& feature);

// Positive for a clockwise ring.
float SignedArea(std::span<const TilePoint> ring);

// By the even-odd rule, so holes are outside.
bool Contains(std::span<const TilePath> rings, TilePoint point);

// Clips a line to the tile.
std::vector<TilePath> ClipToTile(const TilePath& line);

// A hash of a position, the same on every device: for choices that must not change from run to run.
std::uint32_t HashPoint(std::int64_t x, std::int64_t y);
std::uint32_t HashPoint(TilePoint point);

} // namespace Geo
