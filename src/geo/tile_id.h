// The world's tile grid: tiles of map data, and the smaller cells that group the game's places.
#pragma once

#include "geo/lat_lng.h"

#include <compare>
#include <cstdint>
#include <string>
#include <vector>

namespace Geo {

constexpr int TileZoom = 14; // The max zoom of the tile sources.
constexpr int CellZoom = 15;

struct TileID
{
    int Zoom = 0, X = 0, Y = 0;

    static TileID At(LatLng position, int zoom);
    bool IsValid() const;
    TileID Parent() const { return {Zoom - 1, X / 2, Y / 2}; }
    std::string Path() const; // "14/8529/5974.pbf"

    // A point of the tile, from (0, 0) in its north-west corner to (1, 1).
    LatLng Position(glm::dvec2 point) const;
    double Size() const;                      // Side length in metres.
    double DistanceTo(LatLng position) const; // In metres; 0 inside.

    auto operator<=>(const TileID&) const = default;
};

// The tiles that intersect a circle, nearest first.
std::vector<TileID> TilesAround(LatLng center, double metres, int zoom);

// A cell's id is the number of its tile of CellZoom, below a marker bit that keeps it from being 0.
std::uint64_t CellID(TileID cell);
std::optional<TileID> CellTile(std::uint64_t cellID); // Nullopt for an invalid cell id.

} // namespace Geo
