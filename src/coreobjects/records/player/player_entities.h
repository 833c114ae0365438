// The player's inventory and progress: one small record per entry, referring to the table row that describes it.
#pragma once

#include "coreobjects/record_class.h"

#include <cstdint>

namespace CoreObjects {

// An achievement, daily task or newbie task.
class AchievementEntity : public CoreObject
{
    RECORD(AchievementEntity)
    FIELD(bool, Done)
    FIELD(bool, HasReward) // a reward is ready to claim
    FIELD(int, Level)      // from 1; it picks the row's Level and RewardID fields
    FIELD(int, Refresh)    // when it resets, in epoch seconds
    FIELD(std::int64_t, Template, "Achievement")
    FIELD(int, Value) // progress toward the level's target
};

// A mission that an event has given the player.
class EventEntity : public CoreObject
{
    RECORD(EventEntity)
    FIELD(CoreIDs, Mission, "MissionEntity") // first entry; empty: none
    FIELD(std::int64_t, Template, "Event")
    FIELD(int, DueDate)
};

// A stack of one item or material.
class ItemEntity : public CoreObject
{
    RECORD(ItemEntity)
    FIELD(int, Count)
    FIELD(std::int64_t, Template, "Item")
};

// A stack of one lure.
class LureEntity : public CoreObject
{
    RECORD(LureEntity)
    FIELD(int, Count)
    FIELD(std::int64_t, Template, "Lure")
};

// A lure's spawn on the player's map. It is visible from Spawn to Expire, both in epoch seconds.
class LureSpawnEntity : public CoreObject
{
    RECORD(LureSpawnEntity)
    FIELD(int, Expire)
    FIELD(CoreIDs, Mission, "Mission") // the spawned mission, first entry; empty: nothing
    FIELD(int, Spawn)
};

// Progress on one mission.
class MissionEntity : public CoreObject
{
    RECORD(MissionEntity)
    FIELD(int, Count) // finished once it reaches the row's own Count
    FIELD(std::int64_t, Template, "Mission")
};

// One avatar outfit: for each slot, the first entry is the item worn.
class OutfitSuitEntity : public CoreObject
{
    RECORD(OutfitSuitEntity)
    FIELD(CoreIDs, Apparel, "OutfitItem")
    FIELD(CoreIDs, Body, "OutfitItem") // also chooses the models of the other slots
    FIELD(CoreIDs, EyeGlasses, "OutfitItem")
    FIELD(CoreIDs, HairStyle, "OutfitItem")
    FIELD(CoreIDs, Transportation, "OutfitItem")
    FIELD(CoreIDs, Weapon, "OutfitItem")
};

// Kept for the server; the client shows none of it.
class RecommendEntity : public CoreObject
{
    RECORD(RecommendEntity)
    FIELD(bool, Done)
    FIELD(bool, HasReward)
    FIELD(int, Level)
    FIELD(CoreIDs, Recommend)
    FIELD(CoreIDs, Recommended)
    FIELD(int, Value)
};

} // namespace CoreObjects
