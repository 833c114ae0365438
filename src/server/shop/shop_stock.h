// What the stalls offer to one player, and what has been bought of it. An offer runs until midnight, or for the
// BannerPeriod of its ShopConfig; then the type's next row takes over with a full stock.
#pragma once

#include "datacenters/shop/shop_articles.h"

class ServerPlayer;

struct StallStock
{
    CoreObjects::EShopType Type;
    std::int64_t Config; // The ShopConfig's serial.
    std::int32_t Starts, Ends;
    std::int32_t ReadyAt; // Free chests: when the next one can be claimed.
    std::vector<ShopArticle> Articles;
};

struct ShopStock
{
    static constexpr std::string_view Kind = "shop stock";

    std::vector<StallStock> Stalls; // An expired offer stays until it is replaced.

    static ShopStock Of(const ServerPlayer& player);
    StallStock* Find(CoreObjects::EShopType type);

    // Also writes the account's fields that mirror it for the client, such as ShopTimesInfo.
    void Save(ServerPlayer& player) const;
};

// Replaces the offers that have ended, and returns the stock.
ShopStock Restock(ServerPlayer& player);

// The articles whose PromotionShopItem replaces them now: all that have one, on weekends.
std::vector<std::int64_t> ArticlesOnSale(std::int64_t now);

// Notes in the account whether the pack of the player's arena has been bought.
void MarkArenaPack(CoreObjects::Account& account, bool bought);
