// Missions, campaign stages and achievements, and what spawns at map places.
#pragma once

#include "coreobjects/record_class.h"

#include <cstdint>
#include <string>
#include <vector>

namespace CoreObjects {

enum class EMissionType
{
    Assign = 0,
    Permanent = 1,
    Boss = 2,
    Alien = 3,
    Daily = 4,
    Bounty = 5,
    Event = 6,
    Lure = 7,
    Campaign = 8
};

enum class EMissionCondition
{
    None = 0,
    CoreID = 1,
    Field = 2,
    Supply = 3
};

// Extra data reported to the server with a mission's result.
enum class EMissionCustomKey
{
    Ammo = 0, // left after a capture
    Star = 1  // won in a campaign battle
};

enum class EMissionSource
{
    Supply = 0,
    Capture = 1,
    Battle = 2,
    Collect = 3,
    Mission = 4
};

enum class EAchievementType
{
    Once = 0,
    Daily = 1,
    Newbie = 2
};

enum class EPlayableLocationsType
{
    Branch = 0, // a site with missions
    Supply = 1,
    Alien = 2
};

// One mission, bounty or campaign stage.
class Mission : public CoreObject
{
    RECORD(Mission)
    FIELD(EMissionType, Type)
    FIELD(CoreIDs, Name, "String")
    FIELD(CoreIDs, Description, "String") // a stage's name in the campaign
    FIELD(CoreIDs, Battle, "Battle")      // the fight, which also has the reward; empty: no fight
    FIELD(CoreIDs, Reward, "ChestConfig") // the reward of an Assign mission
    FIELD(int, Exp)                       // also rewarded
    FIELD(int, Count)                     // target count of an Assign mission
    FIELD(int, Cost) // stones for a Permanent mission's first reset; the price rises by this each time
    FIELD(std::string, Target, SerialsOf("Card")) // the alien of a bounty, as "Card:1001"
    FIELD(CoreIDs, NextID, "Mission")             // the campaign's next stage; empty: the last one
    FIELD(CoreIDs, PreviousID, "Mission")
    FIELD(EMissionCondition, Condition)
    FIELD(int, Level)
    FIELD(EMissionSource, Source)

    // The next stage, so that FollowLinks() gives the campaign.
    std::vector<std::int64_t> Links() const override;
};

// Maps a player level to the level of generated missions. Their reward's serial is the mission's own plus that level
// minus 1.
class LevelLinear : public CoreObject
{
    RECORD(LevelLinear)
    FIELD(int, PlayerLevel)
    FIELD(int, AlienLevel)
    FIELD(int, BountyLevel)
    FIELD(int, LureLevel)
};

// An achievement, daily task or newbie task. Each of its levels has a target, a reward chest and experience.
class Achievement : public CoreObject
{
    RECORD(Achievement)
    FIELD(EAchievementType, Type)
    FIELD(CoreIDs, NameID, "String")
    FIELD(CoreIDs, DescriptionID, "String") // "{0}" in it is the level's target
    FIELD(std::string, Keyword)             // a special one: RandomDaily, or FacebookLike, TwitterFollow, JoinDiscord
    FIELD(int, Group)
    FIELD(int, Total, 1)                                   // number of levels; tasks have one
    FIELDS(5, int, TargetOf, "Level{0}")                   // per level, from 1
    FIELDS(5, int, RewardOf, "RewardID{0}", "ChestConfig") // of a daily task in arena 1; other arenas' follow it
    FIELDS(5, int, ExpOf, "RewardExp{0}")
    FIELD(std::string, Condition)
};

// What spawns at one kind of place between two UTC dates. The first row that hasn't ended is used. Draws are written as
// "GashaponBoss,3": a draw table and the number of draws; empty: nothing.
class PlayableLocationsSummary : public CoreObject
{
    RECORD(PlayableLocationsSummary)
    FIELD(EPlayableLocationsType, Type)
    FIELD(std::string, StartDate)
    FIELD(std::string, EndDate)
    FIELD(std::string, Alien)             // aliens
    FIELD(std::string, Bounty)            // a branch's bounties
    FIELD(std::string, Permanent)         // a branch's permanent missions
    FIELD(CoreIDs, Reward, "ChestConfig") // what a supply point gives
};

} // namespace CoreObjects
