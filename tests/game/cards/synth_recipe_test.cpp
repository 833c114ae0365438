#include "cards/items/synth_recipe.h"

#include "datacenters/items.h"
#include "tests/game/cards/cards_test.h"

namespace {

TEST_F(CardsTest, ThePlannerWorksDownTheTiersAndMergesSteps)
{
    GiveItems(Cells, 60); // 70
    GiveItems(Tissue, 3);
    SynthRecipe recipe; // For 8 tissue and 2 cores.
    ASSERT_TRUE(recipe.Assign(OwnCard(202420).cardData()));
    EXPECT_EQ(recipe.Cost(), 11 * 5 + 2 * 20);
    ASSERT_EQ(recipe.Operations().size(), 2u);
    std::vector<std::tuple<std::int64_t, int, int, int>> chain;
    for (const SynthRecipe::Item& item : recipe.GetChain(recipe.Operations()[0]))
        chain.emplace_back(item.AssetID, item.PreHave, item.RecipeAdded, item.RecipeRequired);
    EXPECT_EQ(chain, (decltype(chain){{Cells, 70, 0, 44}, {Tissue, 3, 11, 6}, {Core, 0, 2, 0}}));
    EXPECT_EQ(recipe.ToEvent().EntityIDs[2], CoreID());

    EXPECT_TRUE(recipe.Validate());
    GiveItems(Cells, 1);
    EXPECT_FALSE(recipe.Validate());
    EXPECT_FALSE(recipe.Assign(OwnCard(Azhur).cardData())); // It would take 96 cells.
}

TEST_F(CardsTest, OverflowsAndCyclesMakeAPlanImpossible)
{
    const CoreObjects::Card& vega = OwnCard(Vega).cardData();
    CoreObjects::Item& cells = *CoreObjects::Item::Resolve(Cells);
    GiveItems(Cells, 100);
    SynthRecipe recipe;
    ASSERT_TRUE(recipe.Assign(vega));
    cells.SynthesisCost(std::numeric_limits<int>::max());
    EXPECT_FALSE(recipe.Assign(vega));
    cells.SynthesisCost(1);
    cells.SynthesisCount(std::numeric_limits<int>::max());
    EXPECT_FALSE(recipe.Assign(vega));

    cells.SynthesisCount(1);
    CoreObjects::Card::Resolve(Vega)->setAttribute("Material2Number", 500);
    const_cast<KSItemDataCenter::CItemConfig*>(KSItemDataCenter::GetConfig(Cells))->SynthesizeFromObject = &cells;
    EXPECT_FALSE(recipe.Assign(vega));
}

} // namespace
