// The alien that the player has engaged: where it came from, and what the server has to be told about it.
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

    // What the requests about this encounter name.
    const CoreID& CID() const { return IsCreateByMission ? MissionCID : PlaceAlienCID; }

    const CoreObjects::Card* CardData = nullptr;
    int Level = 0;
    ::LatLng LatLng;
    Ref<MapAlien> AlienOnMap;

    // Of an alien that stands at a place.
    std::uint64_t CellID = 0;
    std::string PlaceID;
    CoreID PlaceAlienCID;

    bool IsCreateByMission = false;
    CoreID MissionCID; // The MissionEntity, EventEntity or LureSpawnEntity.

    bool IsQATools = false; // A tester's alien: the server hears nothing of it.
};
