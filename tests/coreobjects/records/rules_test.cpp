// The game's rules, cards and drops: their helper methods.
#include "base/log.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/calendar.h"
#include "coreobjects/records/cards.h"
#include "coreobjects/records/game_config.h"
#include "coreobjects/records/table_check.h"
#include "tests/coreobjects/tables.h"

#include <gtest/gtest.h>

namespace {

using namespace CoreObjects;

using Rules = Tables;

TEST_F(Rules, AMissingConfigFallsBackToTheDefaults)
{
    // InForce returns a reference, so there has to be a config to read even while the store is
    // empty.
    EXPECT_EQ(GameConfig::InForce(0, m_Store).NewsMax(), 0) << "before anything is loaded";

    // Row 7 sets NewsMax itself and takes FriendMax from the column's default. The defaults alone,
    // 10 and 50, are what serial 0 reads.
    Load({{"GameConfig", {{7, {{"NewsMax", 20}}}}}}, {{"NewsMax", 10}, {"FriendMax", 50}});
    std::vector<std::string> log;
    // The listener refers to log, so log is declared first and outlives it.
    const Log::Listening listening([&](Log::Level, std::string_view message) { log.emplace_back(message); });
    EXPECT_EQ(GameConfig::InForce(7, m_Store).NewsMax(), 20);
    EXPECT_EQ(GameConfig::InForce(7, m_Store).FriendMax(), 50);
    EXPECT_EQ(GameConfig::InForce(0, m_Store).NewsMax(), 10);
    EXPECT_TRUE(log.empty());
    // Serial 8 has no row. The first request logs that, and the next two stay silent, so a config
    // that is read often doesn't flood the log. Serial 0 above logs nothing.
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(GameConfig::InForce(8, m_Store).NewsMax(), 10);
    EXPECT_EQ(log.size(), 1u);
}

TEST_F(Rules, DiamondsAreRoundedUpAndNothingIsFreeByMistake)
{
    Load({{"GameConfig",
           {{1,
             {{"ChestSpeedUpDiamond", 600},
              {"ShopStoneToResource1", 10.0},
              {"ShopStoneToResource2", 20.0},
              {"ShopStoneToResource3", 40.0}}},
            {2, {}}}}});
    const GameConfig& rules = Get<GameConfig>(1);
    const GameConfig& unset = Get<GameConfig>(2);

    // One diamond pays for up to 600 seconds and each started block costs a whole one, so 601
    // seconds cost 2. Times that are over cost nothing.
    for (const auto& [seconds, diamonds] : {std::pair(-5, 0), {0, 0}, {1, 1}, {600, 1}, {601, 2}})
        EXPECT_EQ(rules.DiamondsForTime(seconds), diamonds) << seconds;
    // The amount picks one rate for the whole sum: 10 gold per diamond up to 1000, 20 up to 10000,
    // then 40. So 1000 / 10 = 100, but 1001 / 20 = 50.05, rounded up to 51, and 10001 / 40 gives
    // 251. A larger amount can therefore cost less.
    for (const auto& [gold, diamonds] : {std::pair(1, 1), {1000, 100}, {1001, 51}, {10000, 500}, {10001, 251}})
        EXPECT_EQ(rules.DiamondsForGold(gold), diamonds) << gold;
    // A rate that isn't set counts as 1, so there is no division by zero and the price is the
    // amount itself.
    EXPECT_EQ(unset.DiamondsForTime(90), 90);
    EXPECT_EQ(unset.DiamondsForGold(90), 90);
}

TEST_F(Rules, ShortListsAreSafeToIndex)
{
    // The unreadable "x" keeps its place as 0, so 30 stays at index 2. Only places outside the
    // list, here 3 and -1, give the fallback.
    const std::vector<std::int32_t> prices = NumberLists::Values("10,x,30");
    for (const auto& [place, price] : {std::pair(0, 10), {1, 0}, {2, 30}, {3, -1}, {-1, -1}})
        EXPECT_EQ(NumberLists::ValueAt(prices, place, -1), price) << place;
}

TEST_F(Rules, TheStorePageOfACountryComesFirst)
{
    Load({{"GameConfig",
           {{1, {{"GooglePlayStorePageURL", "any"}, {"GooglePlayStorePageURL_JP_com_kestova_wardline", "Japan"}}}}}});
    GameConfig& rules = Get<GameConfig>(1);
    EXPECT_EQ(rules.StorePage("JP"), "Japan");
    EXPECT_EQ(rules.StorePage("RU"), "any");
    // With this column set, RU no longer gets the plain page, while JP keeps its own: the column
    // with the country wins, then the one without it, then the plain one.
    rules.setAttribute("GooglePlayStorePageURL_com_kestova_wardline", "other");
    EXPECT_EQ(rules.StorePage("JP"), "Japan");
    EXPECT_EQ(rules.StorePage("RU"), "other");
}

TEST_F(Rules, ACardGrowsAlongItsOwnSteps)
{
    const CoreIDs first{{"CardEvolution", 500}};
    Load({{"Card", {{1, {{"MinEvolutionID", first}}}, {2, {}}}},
          {"CardEvolution",
           {{500, {{"Level", 3}}}, {501, {{"Level", 4}}}, {502, {{"Level", 1}}}, {503, {{"Level", 2}}}}}});

    // The steps of a card have consecutive serials from its first one, so level 4 is 500 + (4 - 3)
    // = 501. Level 5 would be 502, but that row has level 1 and begins another card's steps. Level
    // -600 would lead to 500 - 603 = -103, and the store makes records for negative serials, so
    // this has to be refused as well.
    for (const auto& [level, serial] : {std::pair(3, 500), {4, 501}, {5, 0}, {2, 0}, {-600, 0}}) {
        const CardEvolution* const step = Get<Card>(1).EvolutionFrom(level, m_Store);
        EXPECT_EQ(step ? step->SerialNumber() : 0, serial) << level;
    }
    // Card 2 names no first step, so it has none at any level.
    EXPECT_FALSE(Get<Card>(2).EvolutionFrom(1, m_Store));
}

TEST_F(Rules, ACardIsReleasedFromItsDateOn)
{
    Load({{"Card", {{1, {{"OpenDate", "2026/01/02 00:00"}}}, {2, {}}}}});
    // OpenDate read as UTC, in seconds since the Unix epoch. The card is released at that very
    // second, and a card without a date at any time.
    constexpr std::int64_t date = 1767312000;
    EXPECT_FALSE(Get<Card>(1).IsReleased(date - 1));
    EXPECT_TRUE(Get<Card>(1).IsReleased(date));
    EXPECT_TRUE(Get<Card>(2).IsReleased(0));
}

TEST_F(Rules, DropsLeaveOutEmptyGroupsAndRepeatedRecords)
{
    // Group 1 is missing and gives no entry. In group 2 the second "Item:5" and the unreadable
    // "nothing" drop out. Group 3 has no chance or amounts and reads 0 and an empty list.
    Load({{"Drop",
           {{1,
             {{"Drop2", "Item:5 Card:6  Item:5 nothing"},
              {"Probability2", 2500},
              {"Number2", "1,3"},
              {"Drop3", "Item:7"}}}}}});
    EXPECT_EQ(Get<Drop>(1).Groups(),
              (std::vector<Drop::Group>{{{{"Item", 5}, {"Card", 6}}, 2500, {1, 3}}, {{{"Item", 7}}, 0, {}}}));
}

// What a number refers to depends on other columns of its row.
TEST_F(Rules, TheTableCheckResolvesTypeDependentReferences)
{
    // The same CallID 5 is looked up as a Unit for card type 2, but is no missing Unit for type 4.
    // The "x" in effect 3 reads as -1 and is reported as Skill:-1.
    Load({{"Buff", {{1, {{"BuffEffect", 16}, {"BuffCond1", "4"}}}, {2, {{"BuffEffect", 17}, {"BuffCond2", "5"}}}}},
          {"Card",
           {{1, {{"Type", 2}, {"CallID", 5}}},
            {2, {{"Type", 4}, {"CallID", 5}}},
            {3, {{"TwoPairs2ShowType", 1}, {"Show2Cond1", "9"}}}}},
          {"Effect",
           {{1, {{"EffectType", 1}, {"EffectCond1", "1"}, {"EffectCond3", "70"}}},
            {2, {{"EffectType", 2}, {"EffectCond1", "8"}, {"EffectCond2", "10000"}, {"EffectCond3", "0"}}},
            {3, {{"EffectType", 14}, {"EffectCond1", "5"}, {"EffectCond3", "x"}}}}},
          {"Skill",
           {{5, {{"ScopeType", 4}, {"ScopeCond4", "5"}, {"ScopeCond5", "7"}}},
            {6, {{"TiggerCond1", "4"}, {"TiggerCond7", "3"}, {"ScopeType", 8}, {"ScopeCond3", "1"}}}}}});
    EXPECT_EQ(CheckTables(m_Store),
              (std::vector<std::string>{"Buff:1: there is no Skill:4", "Card:1: there is no Unit:5",
                                        "Card:3: there is no Buff:9", "Effect:2: there is no Buff:8",
                                        "Effect:3: there is no Skill:-1", "Skill:5: there is no Buff:7",
                                        "Skill:6: there is no SkillScopeExcluded:3"}));
}

TEST_F(Rules, TheTableCheckWantsRowsForEveryLevelThatPlayersCanReach)
{
    // LevelLinear begins at level 2 and isn't reported for level 1, but ActionPoint needs its rows
    // up to level 3.
    Load({{"CardEvolution", {{1, {{"Number", 40}}}, {2, {{"Number", 80}}}}},
          {"ActionPoint", {{1, {{"Level", 1}}}, {2, {{"Level", 2}}}}},
          {"LevelLinear", {{1, {{"PlayerLevel", 2}}}, {2, {{"PlayerLevel", 3}}}}}});
    // The defaults go to every category of a call and must be fields of each, so GameConfig is
    // loaded by itself. It has no rows, and the check reads the default.
    Load({{"GameConfig", {}}}, {{"MinEvolutionID", 1}});
    EXPECT_EQ(CheckTables(m_Store), std::vector<std::string>{"ActionPoint: there is no row for level 3"});
}

} // namespace
