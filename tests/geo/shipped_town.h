// The tiles of the town that ships with the game.
#pragma once

#include "base/files.h"
#include "geo/tile_id.h"

constexpr LatLng Harbour{43.7350, 7.4210};
constexpr Geo::TileID DensestTile{14, 8529, 5974};

inline std::string ShippedTile(Geo::TileID tile) { return Files::Read(Files::Path(TILES) / tile.Path()).value(); }
