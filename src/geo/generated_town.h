// A procedural town, for where there is no map data: streets, houses, parks, ponds and points of interest.
#pragma once

#include "geo/tile_id.h"
#include "geo/vector_tile.h"

namespace Geo {

// The bytes of a vector tile. What is known of it is kept, and the town begins where that ends. The rest depends on the
// id alone, and the streets of neighbouring tiles meet.
std::string GenerateTile(TileID tile, VectorTile known = {});

} // namespace Geo
