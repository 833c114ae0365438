// The articles that the server picks for one of the shop's stalls.
#pragma once

#include "coreobjects/records/shop.h"
#include "net/protocol/codec.h"

#include <variant>

struct WLShopItemCard
{
    std::int64_t ID;  // A Card serial.
    std::int32_t Num; // Bought so far.
};

struct WLShopItemMaterial
{
    std::int64_t ID;  // An Item serial.
    std::int32_t Num; // Bought so far.
};

struct WLShopItemAlien
{
    std::int64_t ID;  // A Card serial.
    std::int32_t Num; // Bought so far.
    bool IsUnlock;    // Costs gold, otherwise stones.
};

struct WLShopItemArenaPack
{
    std::int64_t ID; // A ShopItem serial, as in all that follow.
    bool Flag;       // Bought.
};

struct WLShopItemChestOffer
{
    std::int64_t ID;
    bool Flag; // Bought.
};

struct WLShopItemGrid
{
    std::int64_t ID;
    std::int32_t Num; // How many can still be bought.
};

enum class EFreeChestStatus
{
    Standby = 0,
    Countdown = 1,
    CanBuy = 2,
    Finish = 3
};

struct WLShopFreeChest
{
    std::int64_t ID;
    EFreeChestStatus Buy_flag;
    std::int32_t FinishTimeStamp; // The end of the countdown, in epoch seconds.
};

using WLShopItem = std::variant<WLShopItemCard, WLShopItemMaterial, WLShopItemAlien, WLShopItemArenaPack,
                                WLShopItemChestOffer, WLShopItemGrid, WLShopFreeChest>;

struct WLShop
{
    std::int64_t ID = 0; // A ShopConfig serial.
    CoreObjects::EShopType Type = CoreObjects::EShopType::All;
    std::vector<WLShopItem> Items; // All of the kind that belongs to the type; most types have no articles from here.
    std::int64_t Refresh = 0;      // The next restock, in epoch seconds.

    static WLShop Unpack(MessageReader& reader);
    void Pack(MessageWriter& writer) const;
};
