// The shop: its stalls and the items that they sell.
#pragma once

#include "coreobjects/record_class.h"

#include <string>

namespace CoreObjects {

enum class EShopType
{
    All = 0,
    Resource = 1,
    Stone = 2,
    Chest = 3,
    Card = 4,
    Material = 5,
    ArenaPack = 6,
    ChestOffer = 7,
    OneGrid = 8,
    TwoGrid = 9,
    ThreeGrid = 10,
    Limit = 12,
    Zodiac = 13,
    Banner1 = 14,
    Banner2 = 15,
    Banner3 = 16,
    Banner4 = 17,
    Banner5 = 18,
    Banner6 = 19,
    Banner7 = 20,
    Banner8 = 21,
    Banner9 = 22,
    Banner10 = 23,
    Banner11 = 24,
    Banner12 = 25,
    Banner13 = 26,
    Banner14 = 27,
    Banner15 = 28,
    Banner16 = 29,
    Banner17 = 30,
    Banner18 = 31,
    Banner19 = 32,
    Banner20 = 33,
    FreeChest = 34,
    AP = 35, // action points
    Outfit = 36,
    Alien = 37,
    Combination = 38,
    Lures = 39
};

// An item's currency, and how its price derives from its CostValue.
enum class EShopCostType
{
    None = 0,       // no price
    Resource = 1,   // gold
    Stone = 2,      // stones
    ChestTotal = 3, // gold per item in the packed chest
    ChestCost = 4,  // the packed chest's own price; CostValue is ignored
    Card = 5,
    Material = 6,
    Free = 7,
    APCost = 9,
    IncreaseResource = 10, // gold; rises by CostValue after each purchase
    IncreaseStone = 11     // stones, likewise
};

// One stall. Several with the same type rotate if the server lists them; otherwise the first is used.
class ShopConfig : public CoreObject
{
    RECORD(ShopConfig)
    FIELD(EShopType, Type)
    FIELD(CoreIDs, TitleID, "String")       // "{0}" in it is the offer's length in days
    FIELD(CoreIDs, DescriptionID, "String") // for the promotion popup; empty: none
    FIELD(CoreIDs, ShopItemID, "ShopItem")  // its items, in display order
    FIELD(int, Order)                       // banner stalls are sorted by it; the town advertises the highest above 0
    FIELD(int, BannerPeriod)                // how long a banner's offer runs, in seconds
    FIELD(std::string, Days)                // the Account field with the days that are left
    FIELD(int, Arena)                       // the lowest arena in which it is offered
    FIELD(int, BannerContinue)
    FIELD(std::string, Day)
    FIELD(std::string, EndDate)
    FIELD(std::string, Occur)
    FIELD(std::string, StartDate)
};

// One shop item.
class ShopItem : public CoreObject
{
    RECORD(ShopItem)
    FIELD(int, NameID, "String")
    FIELD(std::string, Icon)       // an icon; packs: "101 102", their items; three in a row: JSON
    FIELD(std::string, Packs)      // what the buyer gets, JSON: Resource, Stone, Card, Material, Chest…
    FIELD(EShopCostType, CostType) // with the next field, the price
    FIELD(int, CostValue)
    FIELD(int, Times)                             // purchase limit
    FIELD(int, TimesIndex)                        // its key in the account's ShopTimesInfo
    FIELD(CoreIDs, PromotionShopItem, "ShopItem") // replaces it during a promotion
    FIELD(int, PromotionStringID, "String")       // the tag shown then
    FIELD(std::string, Getter)
};

} // namespace CoreObjects
