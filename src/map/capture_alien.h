// The alien that the player has engaged: where it came from, and the data for the server requests about it.
#pragma once

#include "engine/core/ref.h"
#include "geo/place.h"

class MapAlien;
namespace CoreObjects {
class Card;
}

struct CaptureAlien
{
    void Assign(MapAlien& alien);

    // The id used in this encounter's requests.
    const CoreID& CID() const { return IsCreateByMission ? MissionCID : PlaceAlienCID; }

    const CoreObjects::Card* CardData = nullptr;
    int Level = 0;
    ::LatLng LatLng;
    Ref<MapAlien> AlienOnMap;

    // Set for an alien at a place.
    std::uint64_t CellID = 0;
    std::string PlaceID;
    CoreID PlaceAlienCID;

    bool IsCreateByMission = false;
    CoreID MissionCID; // The MissionEntity, EventEntity or LureSpawnEntity.

    bool IsQATools = false; // A QA alien, never reported to the server.
};
