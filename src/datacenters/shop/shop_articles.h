// The rules of a purchase at any stall: what it brings, what it costs and how often it can be made. The stalls show
// these answers and the server charges by them.
#pragma once

#include "datacenters/shop/ks_shop_config_data_center.h"

// An article of a stall, for one player.
struct ShopArticle
{
    CoreObjects::EShopType Stall = CoreObjects::EShopType::All;
    std::int64_t ID = 0;   // Of the Card or Item where the stall sells copies, otherwise of the ShopItem.
    int Bought = 0;        // In the stall's current period.
    bool InStones = false; // An alien that the player hasn't unlocked.

    // How many the stall has in a period; none: any number. A rarity without a cap isn't for sale.
    std::optional<int> Limit() const;
    std::optional<int> Left() const;

    // The goods and the price of so many more. Only copies have a price for more than one.
    KSShopConfigDataCenter::SShopItem Quote(int count, const CoreObjects::Account& account, std::int64_t now) const;
};

namespace ShopTypes {

bool SellsCopies(CoreObjects::EShopType type);  // Cards, aliens or materials, drawn daily, at rising prices.
bool IsBanner(CoreObjects::EShopType type);     // Banner1 to Banner20.
bool IsGrid(CoreObjects::EShopType type);       // Its list tells what is left: the grids, the zodiac and the banners.
bool IsFromTables(CoreObjects::EShopType type); // The server sends no list for it.

std::string Name(CoreObjects::EShopType type); // The enumerator's: "Banner3".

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
