// A real-world place with a game object: a branch, a supply point or an alien.
#pragma once

#include "coreobjects/records/missions.h"
#include "geo/lat_lng.h"

#include <map>

using CoreObjects::EPlayableLocationsType;
using CPoint = LatLng;

// One player's state of a slot.
struct CCustomData
{
    std::vector<CoreID> CIDs = {};       // Alien and Bounty: the missions that are done.
    std::map<CoreID, int> CIDs2Int = {}; // Permanent: how often each mission was fought.
    int IntValue = 0;                    // Reward: when the supply is ready again, in epoch seconds.
    bool BoolValue = false;

    friend bool operator==(const CCustomData&, const CCustomData&) = default;
};

// A slot of a place: what it offers, and until when.
struct CGameData
{
    std::vector<CoreID> CoreIDs = {}; // Missions; in Reward a chest.
    std::int64_t DueDate = 0;         // In epoch seconds; 0: not set.
    CCustomData Custom = {};
};

struct CPlace
{
    using Slot = std::optional<CGameData> CPlace::*;

    std::uint64_t CellID = 0;
    EPlayableLocationsType PlayableLocationsType = EPlayableLocationsType::Branch;
    std::string ID = {}; // Unique across all cells.
    CPoint Point = {};
    std::vector<std::string> Types = {}; // Its categories in the map data.

    std::optional<CGameData> Permanent = {}, Bounty = {}; // Branches only.
    std::optional<CGameData> Alien = {};                  // At a branch: its bosses.
    std::optional<CGameData> Reward = {};                 // Supply points only.

    bool IsEmptyGameData() const { return !Permanent && !Bounty && !Alien && !Reward; }
};
