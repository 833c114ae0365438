// What chests hold, as shown and as drawn, and which one comes next.
#include "datacenters/chests/chest_config.h"
#include "datacenters/chests/chest_pools.h"
#include "datacenters/chests/chest_table_check.h"
#include "tests/datacenters/game.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

using namespace KSChestConfigDataCenter;

// Arena 1 unlocks card 10 and material 60, arena 2 adds cards 20 and 40. Card 41 is in no arena,
// so its chip, item 51, can come only from the zodiac activity. Several tests depend on that
// difference between items 50 and 51.
class Chests : public Game
{
protected:
    Chests()
    {
        Load({{"Account", {}},
              {"Card",
               {{10, {{"Rarity", 1}}},
                {20, {{"Rarity", 2}, {"Race", 2}}},
                {40, {{"Rarity", 4}}},
                {41, {{"Rarity", 4}}}}},
              {"Item",
               {{50, {{"SynthesisTarget", "Card:40"}}},
                {51, {{"SynthesisTarget", "Card:41"}}},
                {60, {{"Type", 2}, {"MaterialRarity", 1}}}}},
              {"ZodiacActivity",
               {{1, {{"StartDate", "2027-01-01"}, {"EndDate", "2027-02-01"}, {"Item", CoreIDs{{"Item", 51}}}}}}},
              {"ArenaConfig",
               {{1, {{"Arena", 1}, {"Normal", CoreIDs{{"Card", 10}}}, {"Small", CoreIDs{{"Item", 60}}}}},
                {2,
                 {{"Arena", 2},
                  {"Trophy", 400},
                  {"Rare", CoreIDs{{"Card", 20}}},
                  {"Legendary", CoreIDs{{"Card", 40}}}}}}}});
    }

    SChestConfig Summary(const Fields& chest)
    {
        // Each call replaces the whole ChestConfig table, so a chest has no fields left over from
        // the one before. Tests that read chest 1 directly must call this first.
        Load({{"ChestConfig", {{1, chest}}}});
        return GetChestConfig(1);
    }
};

TEST_F(Chests, TheChanceShownForARarityIsTheOneDrawn)
{
    struct Case
    {
        std::string Text;
        int Min, Max, Common;
        float Percent;
    };
    // A plain number is certain, while an object maps each possible number to its weight. With
    // {"0": 80, "2": 20} the weights above zero are 20 of 100, so 20 percent is shown. {"3": 1} is
    // 1 of 1 and so 100 percent.
    for (const Case& c : std::vector<Case>{{"", 0, 0, 10, 0},
                                           {"0", 0, 0, 10, 0},
                                           {"2", 2, 2, 8, 100},
                                           {R"({"0": 80, "2": 20})", 0, 2, 8, 20},
                                           {R"({"1": 50, "3": 50})", 1, 3, 7, 100},
                                           {R"({"0": 90, "1": 0, "2": 10})", 0, 1, 8, 10},
                                           {R"({"3": 1})", 3, 3, 7, 100}})
    {
        SCOPED_TRACE(c.Text);
        const SChestConfig chest = Summary({{"Total", 10}, {"Rare", c.Text}});
        // The most commons are what remains of Total when the fewest rares are drawn: {"1": 50,
        // "3": 50} leaves 7 to 9 of 10.
        EXPECT_EQ(std::tuple(chest.Rare, chest.Rare_NumMax, chest.Normal, chest.Normal_NumMax),
                  std::tuple(c.Min, c.Max, c.Common, 10 - c.Min));
        EXPECT_FLOAT_EQ(chest.RareProb, c.Percent);

        const Odds odds = ChestOdds::Of(Get<CoreObjects::ChestConfig>(1)).Rare;
        int hits = 0;
        // Goes through every possible roll once instead of drawing at random, so the share of hits
        // is exact. Total() must be at least 1 even for an empty text, since 0 / 0 would give NaN,
        // which equals no expected percentage.
        for (int roll = 0; roll < odds.Total(); ++roll)
            hits += odds.Pick(roll) > 0;
        EXPECT_FLOAT_EQ(100.0f * hits / odds.Total(), c.Percent);
    }
}

TEST_F(Chests, AmountsChipsAndMaterials)
{
    // A single amount is shown with a maximum of 0, whereas the odds read the same "100" as the
    // range 100 to 100. ChipProb 5000 leaves the chips uncertain, so their minimum is 0 despite
    // the fixed number 3.
    SChestConfig chest = Summary({{"Resource", "100"}, {"StoneNum", "2,5"}, {"ChipProb", 5000}, {"ChipNum", "3"}});
    EXPECT_EQ(std::tuple(chest.ResourceMin, chest.ResourceMax, chest.StoneMin, chest.StoneMax),
              std::tuple(100, 0, 2, 5));
    EXPECT_EQ(ChestOdds::Of(Get<CoreObjects::ChestConfig>(1)).Gold, (ChestOdds::Range{100, 100}));
    EXPECT_EQ(std::pair(chest.ChipNumMin, chest.ChipNumMax), std::pair(0, 3));
    // 10000 makes the chips certain, so the minimum is now the smallest number listed, 2. Without
    // ChipProb, as in the last summary, a ChipNum alone gives no chips.
    chest = Summary({{"ChipProb", 10000}, {"ChipNum", R"({"2": 1, "3": 1, "6": 1})"}});
    EXPECT_EQ(std::pair(chest.ChipNumMin, chest.ChipNumMax), std::pair(2, 6));
    EXPECT_EQ(Summary({{"ChipNum", "3"}}).ChipNumMax, 0);

    // Rarity 3 can be drawn but has no entry in AlienNum, so it is left out of the result without
    // an error. The weapon fields, though filled in, don't change what the alien fields give.
    Summary({{"AlienKindProb", R"({"2": 100})"},
             {"AlienRarityProb", "[1, 2, 3]"},
             {"AlienNum", R"({"1": [2, 4], "2": [1, 1]})"},
             {"WeaponKindProb", R"({"2": 100})"},
             {"WeaponRarityProb", "[1]"},
             {"WeaponNum", R"({"1": [2, 4]})"}});
    EXPECT_EQ(GetNewMaterialInfo({"ChestConfig", 1}),
              (decltype(GetNewMaterialInfo({})){{2, {{1, {2, 4}}, {2, {1, 1}}}}}));
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(Chests, AParseErrorIsLoggedAndLeavesTheRestZero)
{
    ExpectError("chest config not found");
    ExpectError("failed to parse epic");
    const SChestConfig chest =
        Summary({{"Total", 9}, {"Resource", "5,8"}, {"Rare", "2"}, {"Epic", "x"}, {"Legendary", "1"}});
    // Fields read before the bad one keep their values, and those after it stay 0. That includes
    // Legendary, although its own text is fine, and the most commons, which would otherwise be
    // worked out from Total.
    EXPECT_EQ(std::tuple(chest.ResourceMax, chest.Rare, chest.Legendary, chest.Normal_NumMax), std::tuple(8, 2, 0, 0));
    EXPECT_EQ(TakeLog(), "[KSChestConfigDataCenter::GetChestConfig] failed to parse epic, id:ChestConfig:1, epic:x\n");
    // A chest without a row gives a zeroed summary and an error. The exact match below also shows
    // that TakeLog empties the log, as the epic error is no longer in it.
    EXPECT_EQ(GetChestConfig(2).Total, 0);
    EXPECT_EQ(TakeLog(), "[KSChestConfigDataCenter::GetChestConfig] chest config not found, id:ChestConfig:2\n");
}

TEST_F(Chests, Extras)
{
    // "Multiple" has no CID, so it must read as absent. "ZodiacActivity" names no item either, but
    // takes its item from the activity that runs on the given date.
    Summary(
        {{"Extends", R"({"Must": {"CID": "Card:10", "N": 5}, "Multiple": {"N": 1}, "Chip": {"CID": "Item:50", "N": 2},
        "Race": 3, "ZodiacRandom": {"N": 1}, "ZodiacActivity": {"N": 4}, "AP_OVER_LIMIT": true, "AP": [5, 10]})"}});
    const SChestExtends extends = GetChestExtends(1, Utc("2027-01-01")).value();
    EXPECT_EQ(extends.MustContent, (SChestExtendsContent{{"Card", 10}, 5}));
    EXPECT_FALSE(extends.MultipleContent);
    EXPECT_EQ(extends.RaceContent->Num, 3);
    EXPECT_EQ(extends.ZodiacContent, (SChestExtendsContent{{"Item", 51}, 4}));
    EXPECT_TRUE(extends.APContent->IsOverLimit && extends.APContent->Max == 10);
    // The end date is no longer part of the activity. The content is still there, but with an
    // empty ID.
    EXPECT_EQ(GetChestExtends(1, Utc("2027-02-01"))->ZodiacContent->ID, CoreID::Empty);
    EXPECT_FALSE(GetChestChipNumRange(1)) << "what it must hold is no chip";

    // The chips drawn would be 1 to 6, but 3 are promised, which raises the lower end: 3 to 6.
    Summary({{"ChipProb", 10000},
             {"ChipNum", R"({"1": 1, "6": 1})"},
             {"Extends", R"({"Must": {"CID": "Item:50", "N": 3}})"}});
    EXPECT_EQ(GetChestChipNumRange(1), (ChestOdds::Range{3, 6}));
}

TEST_F(Chests, TheNextOneFollowsTheCycleTheTrophiesAndTheFreeSlots)
{
    // The cycle starts with type 3, which ChestTrophyLimit ties to 400 trophies. At 399 type 1
    // takes its place, and arena 1 has chest 11 for it. At 400 both the limit and arena 2 are
    // reached, which gives chest 32.
    Load({{"ChestCycle", {{71, {{"Type", 3}}}, {72, {{"Type", 1}}}}},
          {"ChestConfig",
           {{11, {{"Type", 1}, {"Arena", 1}}}, {12, {{"Type", 1}, {"Arena", 2}}}, {32, {{"Type", 3}, {"Arena", 2}}}}}});
    Load({{"GameConfig", {}}}, {{"MaxChestCount", 2}, {"ChestTrophyLimit", R"({"3": [400, 1]})"}});
    CoreObjects::Account& account = SignIn();
    // 0 stands for no chest, as none of the rows has that serial number.
    const auto next = [&] { return GetCurrentChest(account) ? GetCurrentChest(account)->SerialNumber() : 0; };
    account.Trophy(399);
    EXPECT_EQ(next(), 11);
    account.Trophy(400);
    EXPECT_EQ(next(), 32);
    account.ChestIndex(72);
    // An ID with serial number 0 is a free slot, so only one of the two allowed chests is held.
    // Filling that slot too means that no chest comes next.
    account.ChestList({{"ChestEntity", -1}, {"ChestEntity", 0}});
    EXPECT_EQ(next(), 12);
    account.ChestList({{"ChestEntity", -1}, {"ChestEntity", -2}});
    EXPECT_EQ(next(), 0);
    EXPECT_EQ(GetUnlockSecs(account, 9), -1);
}

TEST_F(Chests, PoolsHoldWhatIsUnlockedUpToTheArena)
{
    using IDs = std::vector<CoreID>;
    // The arguments are the arena, the rarity and, if given, the race. Card 20 appears from arena
    // 2 on, and not for race 1 because it is of race 2. Cards of earlier arenas stay in the pool.
    EXPECT_EQ(ChestPools::Cards(1, 2), IDs{});
    EXPECT_EQ(ChestPools::Cards(2, 1), (IDs{{"Card", 10}}));
    EXPECT_EQ(ChestPools::Cards(2, 2, 1), IDs{});
    EXPECT_EQ(ChestPools::Materials(2, 1, 2), (IDs{{"Item", 60}}));
    EXPECT_EQ(ChestPools::Materials(2, 1, 3), IDs{});
    // A chip belongs to the pool if the card it builds is unlocked: item 50 builds card 40 of
    // arena 2, while item 51 builds card 41, which no arena has.
    EXPECT_EQ(ChestPools::Chips(2, 4), (IDs{{"Item", 50}}));
}

TEST_F(Chests, TheCheckFindsWhatAChestCannotDeliver)
{
    ExpectError("[Chest::_Chest]");
    // Two rares and three chips are the limits that the extras are measured against: 2 rares
    // promised pass, 3 don't.
    const auto extends = [](const char* json) { return Fields{{"Rare", "2"}, {"ChipNum", "3"}, {"Extends", json}}; };
    // The first chest is the one that must pass without a message. It promises chip 51, which no
    // arena offers, whereas chip 50 is refused because arena 2 already has it. The others each
    // name the message they must cause.
    for (auto [chest, problem] : std::vector<std::pair<Fields, std::string>>{
             {extends(R"({"Must": {"CID": "Card:20", "N": 2}, "Chip": {"CID": "Item:51", "N": 3}, "Race": 2})"), ""},
             {{{"Epic", "1"}}, "card rarity epic not unlocked in arena, id:ChestConfig:1, arena:2\n"},
             {extends(R"({"Race": 1})"), "card rarity rare not unlocked in arena, id:ChestConfig:1, arena:2, race:1"},
             {{{"Normal", true}, {"Rare", R"({"0": 1, "5": 1})"}}, "card total not enough"},
             {{{"Rare", "2"}, {"ExtraCardKindProb", R"({"7": 1})"}}, "card kind over than client settings(7)"},
             {{{"Rare", "1"}, {"ExtraCardRarityProb", R"({"R": 1})"}}, "not enough rare for extra card"},
             {{{"ChipProb", 1}}, "chip prob has value, but number no value"},
             {{{"MaterialKindProb", "1"}, {"MaterialRarityProb", R"({"M": 1})"}, {"MaterialNum", "{}"}},
              "material rarity not unlocked"},
             {extends(R"({"Must": {"CID": "Card20", "N": 2}})"), "CID format error"},
             {extends(R"({"Must": {"CID": "Card:20", "N": 3}})"), "must N number over than rare number"},
             {extends(R"({"Multiple": {"CID": "Card:41", "N": 3}})"), "card not found in arena"},
             {extends(R"({"Chip": {"CID": "Item:50", "N": 3}})"), "chip can't in arena config"},
             {extends(R"({"ZodiacRandom": {}})"), "failed to parse zodiac random"}})
    {
        // The copy from the loop is completed here. insert would keep an Arena or Total that a
        // case had set itself, though none does.
        chest.insert({{"Arena", 2}, {"Total", 5}});
        Load({{"ChestConfig", {{1, chest}}}});
        KSChestTools::Check();
        const std::string log = TakeLog();
        // A chest with no expected problem must leave the log empty. For the others it is enough
        // that the expected text occurs somewhere in it.
        EXPECT_TRUE(problem.empty() ? log.empty() : log.find(problem) != log.npos) << problem << " in: " << log;
    }
}

} // namespace
