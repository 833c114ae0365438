/*
 * Turns rows of the shop tables into goods and prices for one player. GetShopItem() parses an
 * item's JSON packs first and prices them second, since a chest's price depends on the row that
 * the player's arena selects. Articles sold as copies bypass the item rows: their prices rise by a
 * base per rarity, summed in StepwiseCost(). A price that can't be formed is nullopt throughout,
 * which differs from a price of 0.
 */
#include "datacenters/shop/shop_config.h"

#include "base/format.h"
#include "base/log.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/chests.h"
#include "coreobjects/records/items.h"
#include "datacenters/activities.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "datacenters/game_config.h"
#include "datacenters/json_text.h"

#include <algorithm>
#include <limits>

namespace KSShopConfigDataCenter {

using CoreObjects::EShopCostType;
using CoreObjects::EShopType;
using CoreObjects::ShopConfig;
using CoreObjects::ShopItem;
using KSGameConfigDataCenter::DefaultConfig;

// A chest's rows are consecutive by arena; packs name the row of arena 1, alone or as [serial, arena].
static std::optional<int> ParseChest(const JsonText& pack, const CoreObjects::Account& account)
{
    const std::optional<int> first = (pack.IsArray() ? pack[0] : pack).AsInt();
    if (!first)
        return std::nullopt;
    // Arena 1 is the named row itself, hence the minus one. For a player in arena 4, 300 gives row
    // 303, while [300, 2] gives 301 whatever the player's arena.
    return *first + pack[1].Int(KSArenaConfigDataCenter::GetArena(account.Trophy())) - 1;
}

static ShopPacks ParsePacks(const ShopItem& item, const CoreObjects::Account& account, std::int64_t now)
{
    const JsonText entries(item.Packs());
    // This is only logged; the item goes on with whatever goods can be read from it.
    if (!entries.IsObject())
        Log::Error(Format("Failed to parse packs, item:{0}", item.ID().CombinedID()));

    ShopPacks packs{.Resource = entries["Resource"].AsInt(),
                    .Stone = entries["Stone"].AsInt(),
                    .AP = entries["AP"].AsInt(),
                    .Chest = ParseChest(entries["Chest"], account),
                    .Limit = entries["Limit"].AsInt()};
    // Sets goods only when both the serial and the count are there, so half an entry changes
    // nothing. Num and Range exist once for the whole pack, so the last counted member sets Num.
    const auto setCounted = [&packs](std::optional<int>& goods, std::optional<int> serial, std::optional<int> count,
                                     std::optional<int> range = {}) {
        if (!serial || !count)
            return;
        goods = serial;
        packs.Num = count;
        if (range)
            packs.Range = range;
    };
    for (const auto& [key, value] : entries.Members()) {
        if (key == "Card")
            setCounted(packs.Card, value[0].AsInt(), value[1].AsInt());
        else if (key == "Lure")
            setCounted(packs.Lure, value[0].AsInt(), value[1].AsInt());
        else if (key == "Material")
            setCounted(packs.Material, value[0].AsInt(), value[1].AsInt(), value[2].AsInt());
        else if (key == "ZodiacActivity") {
            // The running activity supplies the item, so the JSON holds just a count, as 5, or a
            // count and a range, as [5, 2]. That puts each one place earlier than for Material.
            // Without an activity the pack gets no material.
            if (const auto zodiac = KSZodiacActivityDataCenter::GetZodiacData(now))
                setCounted(packs.Material, static_cast<int>(zodiac->ItemCID.ID),
                           (value.IsArray() ? value[0] : value).AsInt(), value[1].AsInt());
        }
    }
    return packs;
}

// Nullopt for an invalid price.
static std::optional<Price> MakePrice(EShopCostType currency, std::int64_t amount)
{
    using enum EShopCostType;
    // The amount arrives in 64 bits so that a product too large for an int is refused here instead
    // of wrapping. The currency is tested too, as it can come straight from a table row.
    if ((currency != Resource && currency != Stone && currency != Free) || amount < 0 ||
        amount > std::numeric_limits<int>::max())
        return std::nullopt;
    return Price{currency, static_cast<int>(amount)};
}

static std::optional<Price> RisingPrice(EShopCostType currency, const ShopItem& item,
                                        const CoreObjects::Account& account)
{
    // Element 1 of the item's entry is the number of purchases left. With none left there is no
    // price either.
    const int left = JsonText(account.ShopTimesInfo())[std::to_string(item.TimesIndex())][1].Int();
    if (left <= 0)
        return std::nullopt;
    // What was bought follows from what is left: of 5 times with 3 left, 2 are bought, so at a
    // cost value of 100 the next one costs 300. The clamp keeps the price at one cost value or
    // more if more are left than the row allows.
    const std::int64_t bought = std::max<std::int64_t>(0, std::int64_t{item.Times()} - left);
    return MakePrice(currency, item.CostValue() * (bought + 1));
}

static std::optional<Price> PriceOf(const ShopItem& item, const ShopPacks& packs, const CoreObjects::Account& account)
{
    using enum EShopCostType;
    // The pack's chest already fits the player's arena, so both chest prices below follow the
    // arena. An item of those cost types without a chest has no price.
    const auto* const chest = packs.Chest ? CoreObjects::ChestConfig::Resolve(*packs.Chest) : nullptr;
    switch (item.CostType()) {
    case None:
        Log::Error(Format("cost type not found, item:{0}", item.ID().CombinedID()));
        return std::nullopt;
    case ChestTotal:
        // Widened before the multiplication, so that MakePrice() sees the true product.
        return chest ? MakePrice(Resource, std::int64_t{chest->Total()} * item.CostValue()) : std::nullopt;
    case ChestCost:
        return chest ? MakePrice(chest->ShopCostType(), chest->ShopCostValue()) : std::nullopt;
    case IncreaseResource:
        return RisingPrice(Resource, item, account);
    case IncreaseStone:
        return RisingPrice(Stone, item, account);
    default:
        // Any other cost type ends up here too, and MakePrice() refuses those that aren't a
        // currency it knows.
        return MakePrice(item.CostType(), item.CostValue());
    }
}

ShopConfig* GetShop(EShopType type)
{
    return FindRow<ShopConfig>([type](const ShopConfig& shop) { return shop.Type() == type; });
}

// Each failure returns the original item, so a gap in the promotion data leaves the normal article
// on offer. The replacement isn't looked up again: a promotion of a promotion has no effect.
static CoreID PromotionOf(const CoreID& id)
{
    const ShopItem* const item = ShopItem::Resolve(id.ID);
    if (!item) {
        Log::Warning(Format("Unable to resolve ShopItem:{0}", id.ID));
        return id;
    }
    const CoreIDs promotions = item->PromotionShopItem();
    if (promotions.empty()) {
        Log::Warning(
            Format("ShopItem:{0} has been marked as on-sale but it has no valid PromotionShopItem value.", id.ID));
        return id;
    }
    Log::Info(
        Format("Replacing ShopItem:{0} with ShopItem:{1} due to promotion settings.", id.ID, promotions.First().ID));
    return promotions.First();
}

std::vector<CoreID> GetOfferedItems(const ShopConfig& shop, std::span<const std::int64_t> onSaleItems)
{
    std::vector<CoreID> offered;
    // Each item of the shop yields exactly one entry, so the order and the number of articles stay
    // the same during a sale.
    for (const CoreID& id : shop.ShopItemID())
        offered.push_back(std::ranges::count(onSaleItems, id.ID) > 0 ? PromotionOf(id) : id);
    return offered;
}

std::vector<WLShopCommon> GetShopList(EShopType type, const CoreObjects::Account& account,
                                      std::span<const std::int64_t> onSaleItems)
{
    using enum EShopType;
    // Just these four types have their list made here; for the others, and for a type without a
    // row, the result is empty.
    const ShopConfig* const shop =
        type == Resource || type == Stone || type == Chest || type == AP ? GetShop(type) : nullptr;
    if (!shop)
        return {};

    std::vector<WLShopCommon> list;
    for (const ShopItem* const item : ResolveAll<ShopItem>(GetOfferedItems(*shop, onSaleItems))) {
        const JsonText packs(item->Packs());
        // A list entry has room for one number, so an item is left out if any member of its pack
        // isn't a plain integer.
        if (!std::ranges::all_of(packs.Members(), [](const auto& pack) { return pack.second.AsInt().has_value(); }))
            continue;
        // The first kind present in this order wins, and the break keeps it to one entry per item:
        // a pack with 50 stones and 10 AP is listed with 50. A chest is listed by the row for the
        // player's arena.
        for (const std::optional<int>& value : {packs["Resource"].AsInt(), packs["Stone"].AsInt(),
                                                ParseChest(packs["Chest"], account), packs["AP"].AsInt()})
        {
            if (value) {
                list.push_back({item->SerialNumber(), *value});
                break;
            }
        }
    }
    return list;
}

SShopItem GetShopItem(std::int64_t serial, const CoreObjects::Account& account, std::int64_t now)
{
    // A negative serial is never looked up. It ends like an unknown one, with an error and an item
    // that has neither goods nor a price.
    const ShopItem* const item = serial < 0 ? nullptr : ShopItem::Resolve(serial);
    if (!item) {
        Log::Error(Format("Shop item not found, item:{0}", serial));
        return {};
    }
    const ShopPacks packs = ParsePacks(*item, account, now);
    return {packs, PriceOf(*item, packs, account)};
}

static std::optional<int> StepwiseCost(const std::string& bases, int rarity, int bought, int toBuy)
{
    // Rarities count from 1, so the first base belongs to rarity 1. A rarity without a positive
    // base has no price, which also keeps an unknown article from being free.
    const int base = NumberLists::ValueAt(NumberLists::Values(bases), rarity - 1);
    if (base <= 0 || bought < 0)
        return std::nullopt;
    // In floating point, since counts come from clients: exact for every price that fits, and no overflow for others.
    const double count = std::max(toBuy, 0);
    // The nth copy costs n times the base, and this is the closed sum over the copies wanted. With
    // a base of 10, 2 bought and 3 to buy, they cost 30, 40 and 50; the formula gives 10 * 3 * 8 /
    // 2 = 120.
    const double total = base * count * (2.0 * bought + count + 1) / 2;
    // Compared before the cast, because converting a double that doesn't fit an int is undefined.
    return total <= std::numeric_limits<int>::max() ? std::optional(static_cast<int>(total)) : std::nullopt;
}

// Returns 0 for a card that can't be found, a rarity below the first one in the price lists.
static int RarityOfCard(std::int64_t serial)
{
    const auto* const card = serial < 0 ? nullptr : CoreObjects::Card::Resolve(serial);
    return card ? card->Rarity() : 0;
}

std::optional<int> GetCardCost(std::int64_t card, int bought, int toBuy)
{
    return StepwiseCost(DefaultConfig().ShopCardCostBase(), RarityOfCard(card), bought, toBuy);
}

// Stones and resources have separate base lists. The result is a bare number, so the caller must
// pair it with the currency it asked for, as ShopArticle::Quote() does.
std::optional<int> GetAlienCost(std::int64_t card, int bought, int toBuy, bool inStones)
{
    return StepwiseCost(inStones ? DefaultConfig().ShopAlienStoneCostBase()
                                 : DefaultConfig().ShopAlienResourceCostBase(),
                        RarityOfCard(card), bought, toBuy);
}

std::optional<int> GetMaterialCost(std::int64_t item, int bought, int toBuy)
{
    const auto* const material = item < 0 ? nullptr : CoreObjects::Item::Resolve(item);
    return StepwiseCost(DefaultConfig().ShopMaterialCostBase(), material ? material->MaterialRarity() : 0, bought,
                        toBuy);
}

bool CheckLegendaryShop()
{
    // The row found converts to true. This tests what the table says, not today's date.
    return FindRow<ShopConfig>([](const ShopConfig& shop) {
        return shop.Type() == EShopType::ChestOffer && shop.Days() == "ShopLegendaryChestAvailableDays";
    });
}

bool CheckArenaPackShop(const CoreObjects::Account& account)
{
    return std::ranges::any_of(JsonText(account.ShopArenas()).Members(),
                               [](const auto& pack) { return pack.second.AsBool() == false; });
}

} // namespace KSShopConfigDataCenter
