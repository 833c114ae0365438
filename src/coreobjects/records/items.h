// Things that the player collects besides cards: materials and fragments with what is made of them, and lures.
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
    FIELD(std::string, SynthesisTarget, SerialsOf("Card")) // what it is made into, as "Card:1001" or "Item:12"
    FIELD(int, SynthesisCount)                             // how many of it that takes; 0: it can't be made
    FIELD(int, SynthesisCost)                              // gold for each time

    // Whether it is a fragment of a card.
    bool IsChip() const { return CoreID::FromCombined(SynthesisTarget()).Category == "Card"; }

    // The item that it is made into, if it is one.
    std::vector<std::int64_t> Links() const override;
};

// A record of which a player can have but one, such as a limited card.
class Limit : public CoreObject
{
    RECORD(Limit)
    FIELD(std::string, Target, SerialsOf("Card")) // as "Card:1001"
    FIELD(CoreIDs, Name, "String")
    FIELD(int, Shop)
    FIELD(int, Synthesis)
};

// One kind of lure: it attracts an alien every Interval seconds, the first at once.
class Lure : public CoreObject
{
    RECORD(Lure)
    FIELD(CoreIDs, Name, "String")
    FIELD(std::string, Description) // a text id in digits
    FIELD(std::string, Icon) // also the template of the lure on the avatar, and after "Agent_" of that on the map
    FIELD(int, Duration)     // in seconds
    FIELD(int, Interval)
    FIELD(int, Rarity)  // of the aliens, guaranteed
    FIELD(int, SubType) // the type icon shown, from 0; any other number: all of them
    FIELD(int, Expire)
    FIELD(std::string, Gashapon)
};

} // namespace CoreObjects
