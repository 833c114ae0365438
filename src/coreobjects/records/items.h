// Collectibles besides cards: materials and fragments with their crafting recipes, and lures.
#pragma once

#include "coreobjects/record_class.h"

#include <cstdint>
#include <string>
#include <vector>

namespace CoreObjects {

// One kind of material or card fragment.
class Item : public CoreObject
{
    RECORD(Item)
    FIELD(CoreIDs, Name, "String")
    FIELD(std::string, Description)
    FIELD(std::string, Icon)
    FIELD(int, Type)                                       // 2: alien material, 3: weapon material
    FIELD(int, MaterialRarity)                             // from 1
    FIELD(int, Sale)                                       // gold for each one sold; 0: can't be sold
    FIELD(std::string, SynthesisTarget, SerialsOf("Card")) // crafting result, as "Card:1001" or "Item:12"
    FIELD(int, SynthesisCount)                             // how many one craft takes; 0: not craftable
    FIELD(int, SynthesisCost)                              // gold per craft

    // Whether it is a fragment of a card.
    bool IsChip() const { return CoreID::FromCombined(SynthesisTarget()).Category == "Card"; }

    // The crafting result, if that is an item.
    std::vector<std::int64_t> Links() const override;
};

// A record of which a player can own only one, such as a limited card.
class Limit : public CoreObject
{
    RECORD(Limit)
    FIELD(std::string, Target, SerialsOf("Card")) // as "Card:1001"
    FIELD(CoreIDs, Name, "String")
    FIELD(int, Shop)
    FIELD(int, Synthesis)
};

// One kind of lure: it attracts an alien every Interval seconds, the first immediately.
class Lure : public CoreObject
{
    RECORD(Lure)
    FIELD(CoreIDs, Name, "String")
    FIELD(std::string, Description) // a text id, as a string
    // also the template of the lure on the avatar and, prefixed with "Agent_", of the one on the map
    FIELD(std::string, Icon)
    FIELD(int, Duration) // in seconds
    FIELD(int, Interval)
    FIELD(int, Rarity)  // guaranteed rarity of the aliens
    FIELD(int, SubType) // the type icon shown, from 0; any other number: all of them
    FIELD(int, Expire)
    FIELD(std::string, Gashapon)
};

} // namespace CoreObjects
