/*
 * Gives every stall the same three answers: how many can be bought, how many are left, and what a
 * quantity costs. ShopArticle picks the rule by its Stall. Stalls that sell copies take caps from
 * the game config and stepwise prices from KSShopConfigDataCenter, while the others go by their
 * ShopItem row. The predicates in ShopTypes sort the stalls for these choices.
 */
#include "datacenters/shop/shop_articles.h"

#include "coreobjects/number_lists.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/items.h"
#include "datacenters/game_config.h"

#include <algorithm>

using CoreObjects::EShopType;

std::optional<int> ShopArticle::Limit() const
{
    const CoreObjects::GameConfig& config = KSGameConfigDataCenter::GConfig();
    const auto cap = [](const std::string& caps, int rarity) {
        // Rarities count from 1 and the list from 0, so rarity 3 reads the third cap. An article
        // that doesn't resolve comes with rarity 0 and has no entry.
        return NumberLists::ValueAt(NumberLists::Values(caps), rarity - 1);
    };
    switch (Stall) {
    case EShopType::Card:
    case EShopType::Alien: {
        const auto* const card = CoreObjects::Card::Resolve(ID);
        return cap(Stall == EShopType::Card ? config.ShopCardBuyMax() : config.ShopAlienBuyMax(),
                   card ? card->Rarity() : 0);
    }
    case EShopType::Material: {
        const auto* const item = CoreObjects::Item::Resolve(ID);
        return cap(config.ShopMaterialBuyMax(), item ? item->MaterialRarity() : 0);
    }
    case EShopType::ArenaPack:
    case EShopType::ChestOffer:
    case EShopType::FreeChest:
        return 1;
    default:
        const auto* const item = CoreObjects::ShopItem::Resolve(ID);
        const int times = item ? item->Times() : 0;
        // In a grid, 0 is a real limit and means that nothing can be bought. At the other stalls
        // that get here, 0 means unlimited.
        return times > 0 || ShopTypes::IsGrid(Stall) ? std::optional(times) : std::nullopt;
    }
}

std::optional<int> ShopArticle::Left() const
{
    const std::optional<int> limit = Limit();
    // Clamped, so a limit of 3 with 5 bought leaves 0 and not -2.
    return limit ? std::optional(std::max(0, *limit - Bought)) : std::nullopt;
}

KSShopConfigDataCenter::SShopItem ShopArticle::Quote(int count, const CoreObjects::Account& account,
                                                     std::int64_t now) const
{
    using namespace KSShopConfigDataCenter;
    if (!ShopTypes::SellsCopies(Stall)) {
        SShopItem item = GetShopItem(ID, account, now);
        // The goods stay in the answer, but without a cost there is no price for this quantity.
        if (count != 1)
            item.Cost.reset();
        return item;
    }
    const std::optional<int> cost = Stall == EShopType::Card    ? GetCardCost(ID, Bought, count)
                                    : Stall == EShopType::Alien ? GetAlienCost(ID, Bought, count, InStones)
                                                                : GetMaterialCost(ID, Bought, count);
    SShopItem copies;
    (Stall == EShopType::Material ? copies.Packs.Material : copies.Packs.Card) = static_cast<int>(ID);
    copies.Packs.Num = count;
    // The stepwise sum for no copies is 0, so without the test on the count, buying nothing would
    // have a valid price.
    if (cost && count > 0)
        copies.Cost = {InStones ? CoreObjects::EShopCostType::Stone : CoreObjects::EShopCostType::Resource, *cost};
    return copies;
}

namespace ShopTypes {

bool SellsCopies(EShopType type)
{
    return type == EShopType::Card || type == EShopType::Alien || type == EShopType::Material;
}

// Depends on the banners being consecutive enumerators: a type inserted between them would count
// as a banner. IsGrid() relies on the same for OneGrid to ThreeGrid.
bool IsBanner(EShopType type) { return type >= EShopType::Banner1 && type <= EShopType::Banner20; }

bool IsGrid(EShopType type)
{
    return (type >= EShopType::OneGrid && type <= EShopType::ThreeGrid) || type == EShopType::Zodiac || IsBanner(type);
}

bool IsFromTables(EShopType type)
{
    using enum EShopType;
    return type == Resource || type == Stone || type == Chest || type == AP || type == Outfit || type == Combination ||
           type == Lures;
}

std::string Name(EShopType type)
{
    const auto names = Names(type);
    const auto index = static_cast<std::size_t>(type);
    // The list is indexed by the enumerator's value, so 16 gives "Banner3" and the order there
    // must follow the enum. A negative value becomes a huge index and, like one past the end, is
    // written as its number.
    return index < names.size() ? std::string(names[index]) : std::to_string(static_cast<int>(type));
}

} // namespace ShopTypes
