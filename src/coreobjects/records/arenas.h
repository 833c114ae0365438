// The arenas that the player climbs with trophies.
#pragma once

#include "coreobjects/global_string.h"
#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

// One arena; rows are sorted by trophies. Per-rarity lists such as "40,4,0" start with common cards.
class ArenaConfig : public CoreObject
{
    RECORD(ArenaConfig)
    FIELD(int, Arena) // its number, which also gives the serial
    FIELD(CoreIDs, NameID, "String")
    FIELD(std::string, Icon)
    FIELD(int, Trophy) // needed to reach it
    // -1, or the arena is seasonal and trophies reset to this at the season's end
    FIELD(int, ResetTrophy, -1)
    FIELD(int, Resource)                         // gold for a victory
    FIELD(CoreIDs, ChestID, "ChestConfig")       // its chest
    FIELD(CoreIDs, ChooseChestID, "ChestConfig") // its chest of a chosen race
    FIELD(CoreIDs, Normal, "Card")               // the cards that it unlocks, by rarity
    FIELD(CoreIDs, Rare, "Card")
    FIELD(CoreIDs, Epic, "Card")
    FIELD(CoreIDs, Legendary, "Card")
    FIELD(CoreIDs, Small, "Item") // materials found here
    FIELD(CoreIDs, Medium, "Item")
    FIELD(CoreIDs, Large, "Item")
    FIELD(std::string, DonateRequest) // per rarity: cards a member may request from the guild
    FIELD(std::string, Donate)        // per rarity: cards a member may donate per request
    FIELD(int, DonateMax)             // cap on the guild donation score
    FIELD(int, Friend)                // rewards for invitations
    FIELD(int, Recommended)
    FIELD(int, Recommender)

    static ArenaConfig* OfArena(int number) { return Resolve(KSGlobalString::ARENA_FIRST + number); }
};

} // namespace CoreObjects
