// The shop: its stalls and the articles that they sell.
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

// What an article is paid with, and how its price comes from its CostValue.
enum class EShopCostType
{
    None = 0,       // no price
    Resource = 1,   // gold
    Stone = 2,      // stones
    ChestTotal = 3, // gold for each thing in the packed chest
    ChestCost = 4,  // the packed chest's own price; CostValue plays no part
    Card = 5,
    Material = 6,
    Free = 7,
    APCost = 9,
    IncreaseResource = 10, // gold, by one CostValue more after each purchase
    IncreaseStone = 11     // stones, likewise
};

// One stall. Several with the same type take turns, where the server lists them; otherwise the first one counts.
class ShopConfig : public CoreObject
{
    RECORD(ShopConfig)
    FIELD(EShopType, Type)
    FIELD(CoreIDs, TitleID, "String")       // "{0}" in it is the offer's length in days
    FIELD(CoreIDs, DescriptionID, "String") // for the promotion popup; empty: none
    FIELD(CoreIDs, ShopItemID, "ShopItem")  // its articles, as they are shown
    FIELD(int, Order)                       // banner stalls are sorted by it; the town advertises the highest above 0
    FIELD(int, BannerPeriod)                // how long a banner's offer runs, in seconds
    FIELD(std::string, Days)                // the Account field with the days that are left
    FIELD(int, Arena)                       // the lowest one in which it is offered
    FIELD(int, BannerContinue)
    FIELD(std::string, Day)
    FIELD(std::string, EndDate)
    FIELD(std::string, Occur)
    FIELD(std::string, StartDate)
};

// One article.
class ShopItem : public CoreObject
{
    RECORD(ShopItem)
    FIELD(int, NameID, "String")
    FIELD(std::string, Icon)       // a picture; packs: "101 102", their articles; three in a row: JSON
    FIELD(std::string, Packs)      // what the buyer gets, JSON: Resource, Stone, Card, Material, Chest…
    FIELD(EShopCostType, CostType) // with the next one the price
    FIELD(int, CostValue)
    FIELD(int, Times)                             // how often it can be bought
    FIELD(int, TimesIndex)                        // its key in the account's ShopTimesInfo
    FIELD(CoreIDs, PromotionShopItem, "ShopItem") // stands in its place while it is on sale
    FIELD(int, PromotionStringID, "String")       // the tag shown then
    FIELD(std::string, Getter)
};

} // namespace CoreObjects
