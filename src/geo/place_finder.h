// Chooses the game's places from map data. The result depends on the tile alone, so it is the same for every player.
#pragma once

#include "geo/place.h"
#include "geo/tile_id.h"
#include "geo/vector_tile.h"

namespace Geo {

// Branches are notable points of interest, supplies other ones, aliens points along footways and small streets. All are
// thinned by distance, and none is in water; aliens are never in a building. Returns every cell of the tile by its id,
// empty ones too.
std::map<std::uint64_t, std::vector<CPlace>> FindPlaces(TileID id, const VectorTile& tile);

// The cell that the id of such a place names; 0 for any other text.
std::uint64_t CellOfPlace(std::string_view placeID);

} // namespace Geo
