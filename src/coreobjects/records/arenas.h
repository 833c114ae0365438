// The arenas that the player climbs with trophies.
#pragma once

#include "coreobjects/global_string.h"
#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

// One arena; the rows are sorted by trophies. Lists by rarity, as "40,4,0", begin with common cards.
class ArenaConfig : public CoreObject
{
    RECORD(ArenaConfig)
    FIELD(int, Arena) // its number, which also gives the serial
    FIELD(CoreIDs, NameID, "String")
    FIELD(std::string, Icon)
    FIELD(int, Trophy)                           // needed to reach it
    FIELD(int, ResetTrophy, -1)                  // -1; otherwise it is open in seasons only, which end with this reset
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
    FIELD(std::string, DonateRequest) // by rarity: cards that a member may ask the guild for
    FIELD(std::string, Donate)        // by rarity: cards that a member may give to each
    FIELD(int, DonateMax)             // guild donation score at which giving stops
    FIELD(int, Friend)                // rewards for invitations
    FIELD(int, Recommended)
    FIELD(int, Recommender)

    static ArenaConfig* OfArena(int number) { return Resolve(KSGlobalString::ARENA_FIRST + number); }
};

} // namespace CoreObjects
