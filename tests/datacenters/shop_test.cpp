// The contents and prices of shop items.
#include "datacenters/shop/shop_config.h"
#include "tests/datacenters/game.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

using namespace KSShopConfigDataCenter;
using CoreObjects::EShopCostType;
using CoreObjects::EShopType;

class ShopRules : public Game
{
protected:
    ShopRules()
    {
        // The single arena row is arena 3, which the chests in the packs depend on. Chest 104 has
        // no price, and the zodiac activity supplies item 51 during January 2027.
        Load({{"Account", {}},
              {"ArenaConfig", {{3, {{"Arena", 3}}}}},
              {"Card", {{10, {{"Rarity", 1}}}, {50, {{"Rarity", 5}}}}},
              {"ChestConfig", {{102, {{"Total", 30}, {"ShopCostType", 2}, {"ShopCostValue", 70}}}, {104, {}}}},
              {"ZodiacActivity",
               {{1, {{"StartDate", "2027-01-01"}, {"EndDate", "2027-02-01"}, {"Item", CoreIDs{{"Item", 51}}}}}}}});
        Load({{"GameConfig", {}}}, {{"ShopCardCostBase", "20,50,300,900"}, {"ShopAlienStoneCostBase", "2"}});
        SignIn();
    }

    // Replaces the shop's table by this one article and reads it back for the time m_Now, so a
    // test that depends on a date must set m_Now first.
    SShopItem Article(const std::string& packs, EShopCostType type = EShopCostType::Free, int value = 0)
    {
        Load({{"ShopItem",
               {{1,
                 {{"Packs", packs},
                  {"CostType", static_cast<int>(type)},
                  {"CostValue", value},
                  {"Times", 3},
                  {"TimesIndex", 8}}}}}});
        return GetShopItem(1, *m_Account, m_Now);
    }
};

TEST_F(ShopRules, Packs)
{
    ExpectError("Failed to parse packs");
    m_Now = Utc("2027-01-15");
    // Chest 100 means the chest of the player's arena: 100 + 3 - 1 = 102. A second number names
    // the arena instead, so [100, 5] gives 104. Values of the wrong kind and unknown keys are left
    // out without spoiling the rest.
    for (const auto& [text, packs] : std::vector<std::pair<std::string, ShopPacks>>{
             {R"({"Resource": 5, "Stone": 6, "AP": "x", "Other": 1})", {.Resource = 5, .Stone = 6}},
             {R"({"Chest": 100})", {.Chest = 102}},
             {R"({"Chest": [100, 5]})", {.Chest = 104}},
             {R"({"Card": [10, 2], "Lure": [7]})", {.Card = 10, .Num = 2}},
             {R"({"Material": [60, 2, 9]})", {.Material = 60, .Num = 2, .Range = 9}},
             {R"({"ZodiacActivity": 4})", {.Material = 51, .Num = 4}}})
        EXPECT_EQ(Article(text).Packs, packs) << text;
    // The activity's end is exclusive, so on this date the pack is empty.
    m_Now = Utc("2027-02-01");
    EXPECT_EQ(Article(R"({"ZodiacActivity": [4, 8]})").Packs, ShopPacks{});
    // Nothing so far was logged, including the unreadable AP. Text that isn't JSON at all is.
    EXPECT_EQ(TakeLog(), "");
    Article("[");
    EXPECT_EQ(TakeLog(), "Failed to parse packs, item:ShopItem:1\n");
}

TEST_F(ShopRules, AnArticleWhosePriceIsUnknownHasNoneAndIsNotFree)
{
    ExpectError("Shop item not found");
    ExpectError("cost type not found");
    using enum EShopCostType;
    // Cost is optional: a price of 0 means free, while no value means that the article can't be
    // priced. Callers have to tell the two apart.
    EXPECT_EQ(Article("{}", Stone, 9).Cost, (Price{Stone, 9}));
    EXPECT_EQ(Article("{}", Free).Cost, (Price{Free, 0}));
    // The value is a price per unit of the chest's Total: 10 × 30 = 300.
    EXPECT_EQ(Article(R"({"Chest": 100})", ChestTotal, 10).Cost, (Price{Resource, 300}));
    EXPECT_EQ(Article(R"({"Chest": 100})", ChestCost).Cost, (Price{Stone, 70}));
    // Chest 104 exists but has no price of its own to take over.
    EXPECT_FALSE(Article(R"({"Chest": [100, 5]})", ChestCost).Cost);
    // These types need a chest, a card or a purchase count that the empty pack and the new account
    // don't supply.
    for (const EShopCostType type : {None, ChestTotal, Card, APCost, IncreaseStone})
        EXPECT_FALSE(Article("{}", type, 10).Cost);
    EXPECT_EQ(TakeLog(), "cost type not found, item:ShopItem:1\n");
    EXPECT_FALSE(GetShopItem(2, *m_Account, m_Now).Cost);
}

TEST_F(ShopRules, PricesRiseWithEachPurchase)
{
    // Of 3 purchases, those made are 3 minus those left, and the price is 50 × (made + 1). With 2
    // left it is 100. At 0 left there is no price, shown here as -1, and 9 left counts as none
    // made.
    for (const auto& [left, amount] : {std::pair(3, 50), {2, 100}, {1, 150}, {0, -1}, {9, 50}}) {
        m_Account->ShopTimesInfo(Format(R"({{"8": [0, {0}]}})", left));
        EXPECT_EQ(Article("{}", EShopCostType::IncreaseStone, 50).Cost.value_or(Price{{}, -1}).Amount, amount);
    }
    EXPECT_EQ(GetCardCost(10, 0, 1), 20);
    // After three purchases the fourth costs 4 × 20 and the fifth 5 × 20, together 180.
    EXPECT_EQ(GetCardCost(10, 3, 2), 180);
    EXPECT_EQ(GetCardCost(10, 3, -1), 0);
    EXPECT_EQ(GetAlienCost(10, 0, 2, true), 6);
    // No price comes from an unknown card, a rarity beyond the four base prices, or a sum too
    // large for an int, which must not wrap around to a cheap one.
    for (const std::optional<int> none : {GetCardCost(11, 0, 1), GetCardCost(50, 0, 1), GetAlienCost(10, 0, 1, false),
                                          GetMaterialCost(60, 0, 1), GetCardCost(10, 2'000'000'000, 2'000'000'000)})
        EXPECT_FALSE(none);
}

TEST_F(ShopRules, APromotionTakesAnArticlesPlaceOnlyWhileItIsOnSale)
{
    // Article 9 doesn't exist and article 4 mixes two kinds of pack, so neither may appear in the
    // lists.
    const CoreIDs articles{{"ShopItem", 1}, {"ShopItem", 2}, {"ShopItem", 9}, {"ShopItem", 4}};
    Load({{"ShopConfig", {{1, {{"Type", 1}, {"ShopItemID", articles}}}, {2, {{"Type", 4}, {"ShopItemID", articles}}}}},
          {"ShopItem",
           {{1, {{"Packs", R"({"Chest": 100})"}}},
            {2, {{"Packs", R"({"Resource": 500})"}, {"PromotionShopItem", CoreIDs{{"ShopItem", 3}}}}},
            {3, {{"Packs", R"({"Resource": 700})"}}},
            {4, {{"Packs", R"({"Resource": 1, "Card": [10, 1]})"}}}}}});
    using List = std::vector<WLShopCommon>;
    // The sale is given by the number of the regular article, 2, not by that of its promotion, 3.
    const std::int64_t onSale[] = {2};
    // An entry is the article's number with its chest or amount. The promotion takes the same
    // position as the article it replaces.
    EXPECT_EQ(GetShopList(EShopType::Resource, *m_Account, onSale), (List{{1, 102}, {3, 700}}));
    EXPECT_EQ(GetShopList(EShopType::Resource, *m_Account, {}), (List{{1, 102}, {2, 500}}));
    EXPECT_EQ(GetShopList(EShopType::Card, *m_Account, {}), List{});
}

} // namespace
