/*
 * Numbers the squares of a Mercator grid that has 2^zoom rows and columns, and measures them in
 * metres through a LocalFrame. TilesAround() starts from the tile under the centre and tests its
 * neighbours by distance. A cell id packs the column and row of a CellZoom tile into one number.
 */
#include "geo/tile_id.h"

#include "base/format.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cmath>

namespace Geo {

TileID TileID::At(LatLng position, int zoom)
{
    const int count = 1 << zoom;
    const glm::dvec2 point = ToMercator(position) * double(count);
    // An x equal to count wraps to column 0; y is held within the first and last row.
    return {zoom, static_cast<int>(point.x) % count, std::clamp(static_cast<int>(point.y), 0, count - 1)};
}

bool TileID::IsValid() const { return Zoom >= 0 && Zoom <= 30 && X >= 0 && Y >= 0 && X < 1 << Zoom && Y < 1 << Zoom; }

std::string TileID::Path() const { return Format("{0}/{1}/{2}.pbf", Zoom, X, Y); }

LatLng TileID::Position(glm::dvec2 point) const { return FromMercator((glm::dvec2(X, Y) + point) / double(1 << Zoom)); }

double TileID::Size() const { return LocalFrame(Position({0.5, 0.5})).TileSize(Zoom); }

double TileID::DistanceTo(LatLng position) const
{
    const LocalFrame frame(position);
    const glm::dvec2 toCenter = glm::abs(frame.ToLocal(Position({0.5, 0.5})));
    // Half a side comes off each axis: 800 m east and 200 m north of the centre of a 1000 m tile
    // leave (300, 0), so 300 m.
    return glm::length(glm::max(toCenter - frame.TileSize(Zoom) / 2, 0.0));
}

std::vector<TileID> TilesAround(LatLng center, double metres, int zoom)
{
    const TileID middle = TileID::At(center, zoom);
    const int reach = static_cast<int>(std::ceil(metres / middle.Size())), count = 1 << zoom;
    std::vector<TileID> tiles;
    // Columns wrap around the world. Rows don't, so IsValid() drops those past either edge.
    for (int y = middle.Y - reach; y <= middle.Y + reach; ++y)
        for (int x = middle.X - reach; x <= middle.X + reach; ++x)
            if (const TileID tile{zoom, (x + count) % count, y}; tile.IsValid() && tile.DistanceTo(center) <= metres)
                tiles.push_back(tile);
    std::ranges::stable_sort(tiles, {}, [&](const TileID& tile) { return tile.DistanceTo(center); });
    return tiles;
}

std::uint64_t CellID(TileID cell) { return 1u << 2 * CellZoom | cell.Y << CellZoom | cell.X; }

std::optional<TileID> CellTile(std::uint64_t cellID)
{
    constexpr int Mask = (1 << CellZoom) - 1;
    // Above the two 15-bit numbers only the marker may remain, which rejects 0 and ids with higher
    // bits.
    if (cellID >> 2 * CellZoom != 1)
        return std::nullopt;
    return TileID{CellZoom, static_cast<int>(cellID & Mask), static_cast<int>(cellID >> CellZoom & Mask)};
}

} // namespace Geo
