// One player's current view of places: rolled by the same code as on the client, with the player's usage state. For
// every request that names a place:
//
//   CPlace place = ReachPlace(player, {request.latitude, request.longitude}, request.cellID, request.placeID);
//   CGameData& slot = OfferedSlot(player, place, request.missionID);
//   slot.Custom.CIDs.push_back(request.missionID); // An alien or a bounty is done; permanent ones count in CIDs2Int.
//   SavePlace(player, place);
#pragma once

#include "geo/place.h"

class ServerPlayer;

// Places come from the map's tiles, so that they can go when those change.
std::optional<CPlace> FindPlaceIfAny(ServerPlayer& player, std::string_view placeID);
CPlace FindPlace(ServerPlayer& player, std::string_view placeID); // Refuses with ERROR_MAP_DATA_RELOAD without one.

// The same for a player at a position. Also refuses with ERROR_MAP_DATA_EXCEPTION for impossible coordinates, and with
// ERROR_MAP_DISTANCE_EXCEED when the place is out of reach.
CPlace ReachPlace(ServerPlayer& player, LatLng position, std::uint64_t cellID, std::string_view placeID);

// The slot that has rolled the mission. Refuses with ERROR_MISSION_NOT_IN_RANDOM when none has, and as below when its
// alien isn't there. Whether the player has used the mission up is for the caller to read from Custom.
CGameData& OfferedSlot(ServerPlayer& player, CPlace& place, const CoreID& missionID);

// Refuses with ERROR_MISSION_ALREADY_EXPIRED outside the time in which an alien is on the map.
void CheckAlienPresent(const ServerPlayer& player, std::int64_t from, std::int64_t until);

// Stores the Custom data of the place's slots until they expire.
void SavePlace(ServerPlayer& player, const CPlace& place);

// Fills the slots of a place that comes from ServerCells.
void DrawPlace(ServerPlayer& player, CPlace& place);
