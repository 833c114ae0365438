// Queries on the player's account record.
#include "coreobjects/records/missions.h"
#include "datacenters/account_queries.h"
#include "datacenters/player_progress.h"
#include "tests/datacenters/game.h"

#include <gtest/gtest.h>
#include <limits>

namespace {

using namespace KSAccountDataCenter;

using AccountTest = Game;

// AchievementRandom maps an achievement's serial number to an array whose second and third entries
// choose the target, and Level1 fills {1}. For achievement 2, "CR" with 3 leads to text 1500931003
// and "CT" with 4 to 1500931005, while "CT" with 3 finds no target, so text 0 is asked for.
TEST_F(AccountTest, TheRandomDailyTaskIsNamedAfterItsTarget)
{
    Load({{"Account", {}},
          {"Achievement",
           {{1, {{"NameID", CoreIDs{{"String", 11}}}}},
            {2, {{"NameID", CoreIDs{{"String", 12}}}, {"Keyword", "RandomDaily"}, {"Level1", 5}}},
            {3, {{"Keyword", "RandomDaily"}}}}}});
    // Texts other than 12 come back as their own ID in brackets, so an expected title shows which
    // text was looked up.
    DataCenter::Outside.Text = [](std::int64_t id) {
        return id == 12 ? "Win {1} battles with {0}" : "<" + std::to_string(id) + ">";
    };
    const auto title = [](std::int64_t serial) {
        return GetAchievementTitle(DataCenter::Account(), CoreObjects::Achievement::Resolve(serial));
    };

    EXPECT_EQ(title(1), "<11>");
    EXPECT_EQ(title(2), "") << "nobody is signed in";
    // The map runs its cases in key order, not as written, so {"2": []} comes last. Text that is
    // no object, lacks the key "2" or has an empty array under it gives an empty title.
    for (const auto& [random, expected] : std::map<std::string, std::string>{
             {R"({"2": [0, "CR", 3]})", "Win 5 battles with <1500931003>"},
             {R"({"1": [0, "CR", 1], "2": [0, "CT", 4]})", "Win 5 battles with <1500931005>"},
             {R"({"2": [0, "CT", 3]})", "Win 5 battles with <0>"},
             {R"({"1": [0, "CR", 1]})", ""},
             {R"({"2": []})", ""},
             {R"(["2"])", ""},
             {"2", ""},
             {"", ""}})
    {
        SignIn().AchievementRandom(random);
        EXPECT_EQ(title(2), expected) << random;
    }
    EXPECT_EQ(title(3), "");
    EXPECT_EQ(title(4), "");
}

TEST_F(AccountTest, ResetsAreCountedByMission)
{
    // Stands for a count that can't be read: broken JSON, a JSON array or an empty mission ID. An
    // empty text, or an object without the mission, counts as 0 instead, and the key "7" must not
    // match mission 77.
    constexpr int unknown = std::numeric_limits<int>::max();
    Load({{"Account", {}}});
    for (const auto& [resets, expected] : std::map<std::string, int>{
             {"", 0}, {"{}", 0}, {R"({"7": 2, "77": 3})", 3}, {R"({"7": 2})", 0}, {"[77]", unknown}, {"{", unknown}})
    {
        SignIn().MissionPermanentResetTimes(resets);
        EXPECT_EQ(GetMissionPermanentResetTimes(DataCenter::Account(), {"Mission", 77}), expected) << resets;
        EXPECT_EQ(GetMissionPermanentResetTimes(DataCenter::Account(), CoreID::Empty), unknown);
    }
}

TEST_F(AccountTest, WinsByRaceAndTheSizeOfTheCollection)
{
    Load({{"Account", {}},
          {"Card", {{10, {}}, {20, {}}}},
          {"ArenaConfig", {{510000001, {{"Arena", 1}, {"Normal", CoreIDs{{"Card", 10}, {"Card", 20}}}}}}}});
    CoreObjects::Account& account = SignIn();
    EXPECT_TRUE(GetRaceWins(account).empty());
    account.RaceWins("[3, 0, 12]");
    EXPECT_EQ(GetRaceWins(account), (std::vector{3, 0, 12}));
    // No CardEntity table is loaded, so Owned counts the IDs in the backpack without needing their
    // records.
    account.CardBackpack({{"CardEntity", -1}});
    EXPECT_EQ(GetCollectCard(account, m_Now).Owned, 1);
    EXPECT_EQ(GetCollectCard(account, m_Now).Published, 2);
}

TEST_F(AccountTest, BeginnersPlayProtectedMatchesUntilTheyKeepWinning)
{
    Load({{"Account", {}},
          {"GameConfig",
           {{1, {{"ProtectMatchMinTrophy", 100}, {"ProtectMatchMaxTrophy", 400}, {"ProtectMatchMaxStreakWins", 3}}}}}});
    DataCenter::Outside.GameConfigID = [] { return 1; };
    // Up to 100 trophies the streak doesn't matter. From 101 to 400 a streak of at most 3 keeps
    // the protection, so 3 wins pass at 101 and 4 don't. At 401 it is gone even without a win.
    const struct
    {
        int Trophies, Wins;
        bool IsProtected;
    } cases[] = {{100, 9, true}, {101, 3, true}, {101, 4, false}, {400, 0, true}, {401, 0, false}};
    for (const auto& [trophies, wins, isProtected] : cases) {
        // Both calls must reach the same account, or the second would lose the trophies that the
        // first has set.
        SignIn().Trophy(trophies);
        SignIn().StreakWins(wins);
        EXPECT_EQ(KSGameTools::PlaysProtectedMatches(DataCenter::Account()), isProtected) << trophies << ' ' << wins;
    }
}

TEST_F(AccountTest, EachArenaHasItsBattleScene)
{
    Load({{"Account", {}}, {"ArenaConfig", {{510000012, {{"Arena", 12}, {"Trophy", 50}}}}}});
    // Without an account the scene is number 000. Arena 12 is padded to the same three digits.
    EXPECT_EQ(GetPVPMapSceneName(DataCenter::Account()), "PVP_Battle000");
    SignIn().Trophy(50);
    EXPECT_EQ(GetPVPMapSceneName(DataCenter::Account()), "PVP_Battle012");
}

} // namespace
