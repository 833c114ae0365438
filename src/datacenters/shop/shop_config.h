// What the shop's articles hold and cost. The price that a stall shows and the one that the server charges both come
// from here. An article without a price can't be bought: it is never free.
#pragma once

#include "coreobjects/records/player/account.h"
#include "coreobjects/records/shop.h"

#include <optional>
#include <span>
#include <vector>

// An article of a stall that the tables alone fill.
struct WLShopCommon
{
    std::int64_t ID = 0; // a ShopItem serial
    int Value = 0;       // an amount, or the serial of a chest

    bool operator==(const WLShopCommon&) const = default;
};

namespace KSShopConfigDataCenter {

struct Price
{
    CoreObjects::EShopCostType Currency = CoreObjects::EShopCostType::Free; // Resource, Stone or Free
    int Amount = 0;

    bool operator==(const Price&) const = default;
};

// What the buyer gets.
struct ShopPacks
{
    std::optional<int> Resource = {};
    std::optional<int> Stone = {};
    std::optional<int> AP = {};
    std::optional<int> Chest = {}; // the serial for the arena in question
    std::optional<int> Card = {};
    std::optional<int> Material = {}; // also the item of the running zodiac activity
    std::optional<int> Lure = {};
    std::optional<int> Num = {};   // how many of the card, material or lure
    std::optional<int> Range = {}; // a further number of the material
    std::optional<int> Limit = {}; // purchase limit

    bool operator==(const ShopPacks&) const = default;
};

struct SShopItem
{
    ShopPacks Packs;
    std::optional<Price> Cost;
};

// The stall of a type, or null.
CoreObjects::ShopConfig* GetShop(CoreObjects::EShopType type);

// The articles of a stall, with a promotion's article in place of each one that is on sale.
std::vector<CoreID> GetOfferedItems(const CoreObjects::ShopConfig& shop, std::span<const std::int64_t> onSaleItems);

// The same for the stalls of gold, stones, chests and action points, with what each holds; empty for other stalls.
std::vector<WLShopCommon> GetShopList(CoreObjects::EShopType type, const CoreObjects::Account& account,
                                      std::span<const std::int64_t> onSaleItems);

// For this player, at this time. An unknown article is logged, and is empty.
SShopItem GetShopItem(std::int64_t serial, const CoreObjects::Account& account, std::int64_t now);

// The n-th copy costs n times the base of its rarity: returns the price of further copies after those bought.
std::optional<int> GetCardCost(std::int64_t card, int bought, int toBuy);
std::optional<int> GetAlienCost(std::int64_t card, int bought, int toBuy, bool inStones);
std::optional<int> GetMaterialCost(std::int64_t item, int bought, int toBuy);

// Whether the shop has an offer of a legendary chest, and an arena pack that the player hasn't bought.
bool CheckLegendaryShop();
bool CheckArenaPackShop(const CoreObjects::Account& account);

} // namespace KSShopConfigDataCenter
