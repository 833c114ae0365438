// The shop page and its stalls. A stall is a row of data (StallKind) over one base class, and shows offers in one kind
// of cell; the dialogs that confirm a purchase are in shop/confirm. This file: an offer, as cells, dialogs and popups
// show it.
#pragma once

#include "datacenters/chests/chest_config.h"
#include "datacenters/shop/shop_articles.h"
#include "lobby/goods/price.h"
#include "net/protocol/messages/shop_list.h"

struct ShopOffer
{
    // One of the goods in a purchase.
    struct Part
    {
        CoreID ID;
        int Min = 0, Max = 0;
    };

    explicit ShopOffer(const ShopArticle& article);
    static ShopOffer FromList(CoreObjects::EShopType type, const WLShopItem& entry);
    static ShopOffer FromTables(CoreObjects::EShopType type, std::int64_t shopItem); // Its stock is in the account.

    ShopArticle Article;
    KSShopConfigDataCenter::ShopPacks Packs;
    EFreeChestStatus ListedStatus = EFreeChestStatus::CanBuy; // For a free chest: its status when the list came…
    int FinishTimeStamp = 0;                                  // …and the end of its countdown.
    EFreeChestStatus Status() const;                          // Now.

    const CoreObjects::ShopItem* TableData() const; // Null for copies of a card or a material.
    const CoreObjects::ChestConfig* ChestRecord() const;
    bool HasAnyCard() const; // Its chest can hold cards.
    bool IsSoldOut() const { return Article.Left() == 0; }

    // Nullopt: it can't be bought. A free one has no currency.
    std::optional<Price> PriceOf(int count = 1) const;
    bool IsFree() const;
    std::string CostText() const; // In markup, red when the player can't afford it.
    void ShowPrice(UIPrice& price, int count = 1) const;

    std::vector<Part> Parts() const;      // The chest first.
    std::optional<Part> Promised() const; // The chest's guaranteed item; without an id, a random zodiac's fragments.
    std::string Name() const;
    std::string AmountText() const; // "+ 500", "×5"; empty for a chest, or for several parts.
    Asset<Texture> Picture() const;
    Asset<Texture> PictureOf(const Part& part) const; // A pack may name icons for its gold and stones.
    std::string BeltText() const;                     // The promotion's ribbon text; empty without a promotion.
};
