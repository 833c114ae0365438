// The shop's requests: its lists, its promotions, and purchases.
#include "base/dates.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/outfits.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "net/protocol/messages/shop.h"
#include "server/economy/open_chest.h"
#include "server/economy/progress.h"
#include "server/requests.h"
#include "server/shop/shop_stock.h"

using CoreObjects::EShopType;
using WLClient::ErrorCode;

namespace {

// The day's free chests are claimed in order, with a cooldown after each.
EFreeChestStatus FreeChestStatus(const StallStock& stall, const ShopArticle& chest, std::int64_t now)
{
    if (chest.Bought > 0)
        return EFreeChestStatus::Finish;
    if (std::ranges::find(stall.Articles, 0, &ShopArticle::Bought)->ID != chest.ID)
        return EFreeChestStatus::Standby;
    if (stall.ReadyAt >= stall.Ends) // The day ends before it is ready.
        return EFreeChestStatus::Standby;
    return stall.ReadyAt > now ? EFreeChestStatus::Countdown : EFreeChestStatus::CanBuy;
}

WLShopItem ListEntry(const StallStock& stall, const ShopArticle& article, std::int64_t now)
{
    switch (stall.Type) {
    case EShopType::Card:
        return WLShopItemCard{article.ID, article.Bought};
    case EShopType::Material:
        return WLShopItemMaterial{article.ID, article.Bought};
    case EShopType::Alien:
        return WLShopItemAlien{article.ID, article.Bought, !article.InStones};
    case EShopType::ArenaPack:
        return WLShopItemArenaPack{article.ID, article.Bought > 0};
    case EShopType::ChestOffer:
        return WLShopItemChestOffer{article.ID, article.Bought > 0};
    case EShopType::FreeChest: {
        const EFreeChestStatus status = FreeChestStatus(stall, article, now);
        return WLShopFreeChest{article.ID, status, status == EFreeChestStatus::Countdown ? stall.ReadyAt : 0};
    }
    default:
        return WLShopItemGrid{article.ID, article.Left().value_or(0)};
    }
}

WLClient::NetGetShopsAck ListStalls(ServerPlayer& player, const WLClient::NetGetShops& request)
{
    const std::int64_t now = player.Server.UtcSeconds();
    WLClient::NetGetShopsAck answer{ErrorCode::SUCCEED, request.shopType, {}, {}};
    for (const StallStock& stall : Restock(player).Stalls) {
        const bool isAsked = request.shopType == EShopType::All || request.shopType == stall.Type;
        if (!isAsked || ShopTypes::IsFromTables(stall.Type) || stall.Ends <= now)
            continue;
        WLShop list{stall.Config, stall.Type, {}, stall.Ends};
        for (const ShopArticle& article : stall.Articles)
            list.Items.push_back(ListEntry(stall, article, now));
        answer.shops.push_back(std::move(list));
    }
    return answer;
}
SERVE(ListStalls);

WLClient::NetShopGetPromotionSettingsAck ListPromotions(ServerPlayer& player,
                                                        const WLClient::NetShopGetPromotionSettings&)
{
    // After a login an offer pops up only on its first day, or the same one would come every morning.
    const int now = player.Server.UtcSeconds();
    ShopStock stock = Restock(player);
    std::vector<EShopType> known;
    for (const EShopType type : {EShopType::Banner1, EShopType::Banner3})
        if (const StallStock* const stall = stock.Find(type); stall && stall->Starts < Dates::StartOfDay(now))
            known.push_back(type);
    return {known, {}, ArticlesOnSale(now)};
}
SERVE(ListPromotions);

WLClient::NetGetLimitInfoAck ListLimits(ServerPlayer& player, const WLClient::NetGetLimitInfo&)
{
    WLClient::NetGetLimitInfoAck answer{};
    for (const StallStock& stall : Restock(player).Stalls) {
        const std::string_view category = !ShopTypes::SellsCopies(stall.Type) ? "ShopItem"
                                          : stall.Type == EShopType::Material ? "Item"
                                                                              : "Card";
        for (const ShopArticle& article : stall.Articles)
            if (const std::optional<int> limit = article.Limit())
                answer.limitInfo.push_back({{std::string(category), article.ID}, *article.Left(), *limit});
    }
    return answer;
}
SERVE(ListLimits);

// All but the chest. Bought action points aren't capped at the player's maximum.
Goods GoodsOfPacks(const KSShopConfigDataCenter::ShopPacks& packs, ServerRandom& random)
{
    Goods goods{.Gold = packs.Resource.value_or(0),
                .Stones = packs.Stone.value_or(0),
                .ActionPoints = packs.AP.value_or(0),
                .ActionPointsOverLimit = packs.AP.has_value()};
    const int count = packs.Num.value_or(0);
    if (packs.Card)
        goods.Things[{"Card", *packs.Card}] = count;
    if (packs.Lure)
        goods.Things[{"Lure", *packs.Lure}] = count;
    if (packs.Material)
        goods.Things[{"Item", *packs.Material}] = random.Between(count, packs.Range.value_or(count));
    return goods;
}

// Outfits are permanent, so each sells once.
CoreID OutfitToBuy(const ServerPlayer& player, std::int64_t article)
{
    using CoreObjects::OutfitItem;
    const OutfitItem* const outfit =
        FindRow<OutfitItem>([article](const OutfitItem& row) { return row.ShopItemID().First().ID == article; });
    RefuseUnless(outfit, ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND);
    RefuseUnless(!player.Server.Records.FindIn<OutfitItem>(player.Account.OutfitBackpack(), outfit->SerialNumber()),
                 ErrorCode::ERROR_SHOP_ITEM_NOT_ENOUGH);
    return outfit->ID();
}

WLClient::NetBuyShopItemAck BuyArticle(ServerPlayer& player, const WLClient::NetBuyShopItem& request)
{
    const int now = player.Server.UtcSeconds();
    ShopStock stock = ShopStock::Of(player);
    StallStock* const stall = stock.Find(request.shopType);
    RefuseUnless(stall, ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND);
    const auto article = std::ranges::find(stall->Articles, request.id, &ShopArticle::ID);
    RefuseUnless(article != stall->Articles.end(), ErrorCode::ERROR_SHOP_ITEM_NOT_FOUND);
    RefuseUnless(now < stall->Ends, ErrorCode::ERROR_SHOP_OUT_OF_DATE);
    RefuseUnless(request.num > 0, ErrorCode::ERROR_INVALID_PARAM);
    RefuseUnless(request.num <= article->Left().value_or(request.num), ErrorCode::ERROR_SHOP_ITEM_NOT_ENOUGH);
    if (stall->Type == EShopType::FreeChest)
        RefuseUnless(FreeChestStatus(*stall, *article, now) == EFreeChestStatus::CanBuy,
                     ErrorCode::ERROR_SHOP_NOT_OPENED);

    const auto [packs, cost] = article->Quote(request.num, player.Account, now);
    RefuseUnless(cost, ErrorCode::ERROR_SHOP_COST_TYPE_WRONG);
    Goods goods = GoodsOfPacks(packs, player.Server.Random);
    if (stall->Type == EShopType::Outfit)
        goods.Things[OutfitToBuy(player, article->ID)] = 1;
    Pay(player,
        {.Gold = cost->Currency == CoreObjects::EShopCostType::Resource ? cost->Amount : 0,
         .Stones = cost->Currency == CoreObjects::EShopCostType::Stone ? cost->Amount : 0},
        ErrorCode::ERROR_SHOP_COST_NOT_ENOUGH);

    article->Bought += request.num;
    if (stall->Type == EShopType::ArenaPack)
        MarkArenaPack(player.Account, true);
    if (stall->Type == EShopType::FreeChest && packs.Chest)
        stall->ReadyAt = now + CoreObjects::ChestConfig::Resolve(*packs.Chest)->UnlockSecs();
    stock.Save(player);

    if (packs.Chest) {
        CountProgress(player, Progress::OpenChest);
        OpenChest(player, *packs.Chest, goods);
    } else {
        Grant(player, goods);
    }
    return {};
}
SERVE(BuyArticle);

WLClient::NetShopBuyResourceAck BuyGold(ServerPlayer& player, const WLClient::NetShopBuyResource& request)
{
    const int stones = KSGameConfigDataCenter::GConfig().DiamondsForGold(request.resource);
    RefuseUnless(request.resource > 0 && stones > 0, ErrorCode::ERROR_INVALID_PARAM);
    Pay(player, {.Stones = stones}, ErrorCode::ERROR_SHOP_COST_NOT_ENOUGH);
    Grant(player, {.Gold = request.resource});
    return {};
}
SERVE(BuyGold);

} // namespace
