// Chests: their contents, the drop order, the player's own, and the fortune wheels that award them.
//
// Many chest columns are strings with a small syntax. An amount is "100" or a min,max range "100,200". Odds are {"0":
// 80, "1": 20}: count to relative weight. "By rarity" is {"1": [5, 10]}: a min and max for each rarity. Chances are in
// ten-thousandths. An empty string means none.
#pragma once

#include "coreobjects/record_class.h"
#include "coreobjects/records/shop.h"

#include <cstdint>
#include <string>

namespace CoreObjects {

// The chest of one type in one arena. If there are duplicates, the first is used.
class ChestConfig : public CoreObject
{
    RECORD(ChestConfig)
    FIELD(int, Type)  // also its picture, model and sound: 0 free, 1 general, 2 precious, 3 ten-star, 4 crystal…
    FIELD(int, Arena) // …5 giant, 6 star, 7 epic, 8 legend; 12 to 15 for cards of one KSGlobalEnum::CARD_RACE
    FIELD(int, NameID, "String")
    FIELD(int, UnlockSecs)
    FIELD(bool, BuildIn) // shown among the arena's chests

    // Cards.
    FIELD(int, Total)             // how many
    FIELD(bool, Normal)           // whether common ones are among them
    FIELD(std::string, Rare)      // how many of them are rare: "2" or odds
    FIELD(std::string, Epic)      // same format
    FIELD(std::string, Legendary) // same format

    // Currencies.
    FIELD(std::string, Resource) // gold: an amount
    FIELD(std::string, StoneNum) // stones: an amount
    FIELD(int, StoneProb)        // 0: no stones
    FIELD(std::string, ChipNum)  // chips: "2" or odds
    FIELD(int, ChipProb)

    // Materials.
    FIELD(std::string, AlienKindProb)   // how many kinds of alien material: odds, of which only the first entry is used
    FIELD(std::string, AlienRarityProb) // the rarity of each kind, as [1, 1, 2]
    FIELD(std::string, AlienNum)        // by rarity
    FIELD(std::string, WeaponKindProb)  // the same for weapon material
    FIELD(std::string, WeaponRarityProb)
    FIELD(std::string, WeaponNum)
    FIELD(std::string, MaterialKindProb) // how many kinds of any material: odds
    FIELD(std::string, MaterialNum)      // by rarity

    // Extra contents; each entry is optional:
    //     {"Must": {"CID": "Card:1001", "N": 5}, "Multiple": {…}, "Chip": {…},   a record, and how many
    //      "Forced": 1001,                                                        a Card
    //      "Race": 3,                                                             this many cards of a race
    //      "ZodiacActivity": {"N": 2}, "ZodiacRandom": {"N": 2},                  items of the running activity, or any
    //      "AP": [5, 10], "AP_OVER_LIMIT": true}                                  action points, also above the maximum
    FIELD(std::string, Extends)

    FIELD(bool, IsTutorial) // the tutorial gives it to each player once

    // The price, for shop packs that use the chest's own.
    FIELD(EShopCostType, ShopCostType)
    FIELD(int, ShopCostValue)

    // Not used.
    FIELD(std::string, Bonus)
    FIELD(int, BonusSecs)
    FIELD(std::string, ExtraCardKindProb)
    FIELD(std::string, ExtraCardRarityProb)
    FIELD(std::string, MaterialRarityProb)
};

// The sequence of chests awarded for victories.
class ChestCycle : public CoreObject
{
    RECORD(ChestCycle)
    FIELD(int, Type) // of the chest; the arena is the player's
};

// A chest in one of the player's slots.
class ChestEntity : public CoreObject
{
    RECORD(ChestEntity)
    FIELD(std::int64_t, Template, "ChestConfig")
    FIELD(int, UnlockDate) // unlock time in epoch seconds; below 1: the timer hasn't started
};

// A period in which chests have extra contents. Both dates must be set.
class ChestExtendsActivity : public CoreObject
{
    RECORD(ChestExtendsActivity)
    FIELD(int, Type) // 1: the zodiac activity
    FIELD(std::string, StartDate)
    FIELD(std::string, EndDate)
};

// Not used.
class ChestActivity : public CoreObject
{
    RECORD(ChestActivity)
    FIELD(std::string, StartDate)
    FIELD(std::string, EndDate)
    FIELD(std::string, ItemID)
    FIELD(int, Prob)
};

// The wheel of one arena, with ten slots. Its serial is FirstSerial + the arena.
class FortuneWheel : public CoreObject
{
    RECORD(FortuneWheel)
    FIELD(int, TicketNumber) // what a spin costs
    FIELDS(10, std::string, Icon, "Icon{0}")
    FIELDS(10, int, Type, "Type{0}") // number shown, of the chest's: 1 cards, 2 gold, 3 stones, 4 chips; 0 none
    FIELDS(10, CoreIDs, Reward, "Reward{0}", "ChestConfig")
    FIELDS(10, int, Probability, "Probability{0}") // weights for the server's draw

    // Not used.
    FIELD(int, Arena)
    FIELD(CoreIDs, Name, "String")

    static constexpr int FirstSerial = 550100000;
    static constexpr int Places = 10;

    // The fields above for one slot (1-based); empty if out of range.
    struct Place
    {
        std::string Icon;
        int Type = 0;
        CoreID Reward;
        int Probability = 0;
    };
    Place PlaceAt(int number) const;
};

} // namespace CoreObjects
