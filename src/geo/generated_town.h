// A procedural town, for where there is no map data: streets, houses, parks, ponds and points of interest.
#pragma once

#include "geo/tile_id.h"

namespace Geo {

// The bytes of a vector tile. They depend on the id alone, and the streets of neighbouring tiles meet.
std::string GenerateTile(TileID tile);

} // namespace Geo
