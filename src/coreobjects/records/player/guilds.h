// Guilds: the player's own as stored on the server, and the tables of guild chests, levels and locations.
#pragma once

#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

enum class EGuildAllowWay
{
    AutoAllow = 0,   // anyone may join
    ManualAllow = 1, // the guild approves each request
    DenyAllow = 2    // nobody may join
};

enum class EGuildIdentity
{
    NonGuildMem = 0,
    Leader = 1,
    CoLeader = 2,
    Officer = 3,
    SeniorMember = 4,
    Trainee = 5
};

enum class EGuildChestType
{
    Config = 0, // a schedule
    Reward = 1  // one level of a chest
};

// The player's guild, the first entry of the account's BelongGuild.
class Guild : public CoreObject
{
    RECORD(Guild)
    FIELD(std::string, Name)
    FIELD(std::string, Description)
    FIELD(std::string, Icon)           // emblem foreground
    FIELD(std::string, IconBackground) // emblem background
    FIELD(CoreIDs, Location, "GuildLocation")
    FIELD(int, Trophy)
    FIELD(EGuildAllowWay, AllowWay)
    FIELD(int, TrophyMin) // needed to join
    FIELD(int, MaxMember)
    FIELD(int, MemberCount)
    FIELD(CoreIDs, ChestConfig, "GuildChest") // the schedule of its chest
    FIELD(int, ChestLevel)                    // from 0, an index into the schedule's ReferenceID
    FIELD(int, ChestCount)                    // crowns collected in this level
    FIELD(int, ChestDueDate)                  // when the chest's period ends, in epoch seconds
    FIELD(bool, ChestFinished)                // the chest is full
    // JSON, by account serial: [crowns given, above 0 while a reward is pending]
    FIELD(std::string, ChestRecord)
    FIELD(CoreIDs, Leader, "Account")
    FIELD(std::string, LeaderName)
    FIELD(CoreIDs, CoLeader, "Account")
    FIELD(CoreIDs, Officer, "Account")
    FIELD(CoreIDs, SeniorMember, "Account")
    FIELD(CoreIDs, Trainee, "Account")
    FIELD(CoreIDs, Request, "Account")
    FIELD(std::string, RequestDate)
    FIELD(int, CreateDate)
    FIELD(CoreIDs, Evolution, "GuildEvolution")
    FIELD(int, Exp)
    FIELD(int, Lv)
};

// A schedule by which guilds get chests to fill, or one level of such a chest. A chest's period starts at StartDate or,
// with weekdays, at midnight (UTC) of the next one of them.
class GuildChest : public CoreObject
{
    RECORD(GuildChest)
    FIELD(EGuildChestType, Type)
    FIELD(std::string, StartDate)             // of the schedule, in UTC; empty: it always applies
    FIELD(std::string, EndDate)               // in UTC; empty: no end
    FIELD(std::string, Day)                   // weekdays, as "0,6" from Sunday; empty: no such rule
    FIELD(int, Duration)                      // in seconds; below 1: a day with weekdays, otherwise until EndDate
    FIELD(CoreIDs, ReferenceID, "GuildChest") // the schedule's levels
    FIELD(int, Max)                           // crowns that fill the level
    FIELD(CoreIDs, RewardID, "ChestConfig")   // the level's reward in arena 1, followed by those of the other arenas
};

// One guild level.
class GuildEvolution : public CoreObject
{
    RECORD(GuildEvolution)
    FIELD(int, Lv)
    FIELD(int, NextExp)
    FIELD(int, MaxMember)
    FIELD(int, MaxCoLeader)
    FIELD(int, MaxOfficer)
};

// A region that a guild can pick as its own.
class GuildLocation : public CoreObject
{
    RECORD(GuildLocation)
    FIELD(CoreIDs, NameID, "String")
    FIELD(std::string, Code)
};

} // namespace CoreObjects
