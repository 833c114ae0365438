// The rules of a purchase at any stall: its goods, its price and its limit. The stalls show these values and the server
// charges by them.
#pragma once

#include "datacenters/shop/shop_config.h"

// An article of a stall, for one player.
struct ShopArticle
{
    CoreObjects::EShopType Stall = CoreObjects::EShopType::All;
    std::int64_t ID = 0;   // A Card or Item serial where the stall sells copies, otherwise a ShopItem serial.
    int Bought = 0;        // In the stall's current period.
    bool InStones = false; // An alien that the player hasn't unlocked.

    // The stock per period; nullopt: unlimited. A rarity without a cap isn't for sale.
    std::optional<int> Limit() const;
    std::optional<int> Left() const;

    // The goods and the price for a quantity. Only copies have a price for more than one.
    KSShopConfigDataCenter::SShopItem Quote(int count, const CoreObjects::Account& account, std::int64_t now) const;
};

namespace ShopTypes {

bool SellsCopies(CoreObjects::EShopType type); // Cards, aliens or materials, drawn daily, at rising prices.
bool IsBanner(CoreObjects::EShopType type);    // Banner1 to Banner20.
// Its list holds the remaining stock: the grids, the zodiac and the banners.
bool IsGrid(CoreObjects::EShopType type);
bool IsFromTables(CoreObjects::EShopType type); // The server sends no list for it.

std::string Name(CoreObjects::EShopType type); // The enumerator's name: "Banner3".

} // namespace ShopTypes

namespace CoreObjects {

// Templates name the types by these.
inline std::vector<std::string_view> Names(EShopType)
{
    return {"All",      "Resource", "Stone",     "Chest",    "Card",     "Material", "ArenaPack",   "ChestOffer",
            "OneGrid",  "TwoGrid",  "ThreeGrid", "",         "Limit",    "Zodiac",   "Banner1",     "Banner2",
            "Banner3",  "Banner4",  "Banner5",   "Banner6",  "Banner7",  "Banner8",  "Banner9",     "Banner10",
            "Banner11", "Banner12", "Banner13",  "Banner14", "Banner15", "Banner16", "Banner17",    "Banner18",
            "Banner19", "Banner20", "FreeChest", "AP",       "Outfit",   "Alien",    "Combination", "Lures"};
}

} // namespace CoreObjects
