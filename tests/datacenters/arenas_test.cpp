// Arenas by trophies and by the cards that they unlock.
#include "datacenters/arenas.h"
#include "tests/datacenters/game.h"

#include <gtest/gtest.h>

namespace {

using namespace KSArenaConfigDataCenter;

// Arenas open at 100, 300 and 900 trophies, and only the third has a ResetTrophy. The gaps matter
// as much as the values: arena 2 has no donations, arena 3 no gold, card 60 is in no list and card
// 20 is in two.
class Arenas : public Game
{
protected:
    // Two that are always open, and one of the seasons.
    Arenas()
    {
        Load({{"Account", {}},
              {"Card", {{10, {{"Rarity", 1}}}, {20, {{"Rarity", 2}}}, {50, {{"Rarity", 5}}}, {60, {{"Rarity", 1}}}}},
              {"ArenaConfig",
               {{510000001,
                 {{"Arena", 1},
                  {"Trophy", 100},
                  {"Icon", "wood"},
                  {"NameID", CoreIDs{{"String", 81}}},
                  {"Resource", 20},
                  {"Donate", "6,1"},
                  {"DonateRequest", "12,x,3"},
                  {"DonateMax", 60},
                  {"Normal", CoreIDs{{"Card", 10}, {"Card", 20}}},
                  {"Legendary", CoreIDs{{"Card", 50}}}}},
                {510000002,
                 {{"Arena", 2}, {"Trophy", 300}, {"Icon", "iron"}, {"Resource", 30}, {"Rare", CoreIDs{{"Card", 20}}}}},
                {510000003, {{"Arena", 3}, {"Trophy", 900}, {"Icon", "gold"}, {"ResetTrophy", 400}}}}}});
        // A later Load replaces the tables it names and keeps the others, so the arenas stay. The
        // second argument gives the settings that apply while no GameConfig row is chosen.
        Load({{"GameConfig", {}}}, {{"BattleRewardValidTimesMax", 3}});
    }

    static int ArenaOf(std::int64_t card)
    {
        // A serial number without a row, such as 99, passes a null card on, which must lead to no
        // arena.
        const CoreObjects::ArenaConfig* const arena = ResolveArenaWithCard(CoreObjects::Card::Resolve(card));
        return arena ? arena->Arena() : 0;
    }
};

TEST_F(Arenas, TrophiesReachAnArena)
{
    EXPECT_EQ(GetResourceByArena(2), 30);
    EXPECT_EQ(GetResourceByArena(9), 0);
    struct Case
    {
        int Trophies;
        int Arena;
        const char* Icon;
        int ResetTrophy;
        int Resource;
    };
    // An arena begins exactly at its Trophy: 99 reaches none, 100 reaches arena 1, and 899 is
    // still in arena 2. ResetTrophy is -1 both without an arena and where the arena has none.
    // Nobody is signed in here, so no daily limit cuts the gold.
    for (const Case& expected : {Case{-5, 0, "", -1, 0}, Case{99, 0, "", -1, 0}, Case{100, 1, "wood", -1, 20},
                                 Case{899, 2, "iron", -1, 30}, Case{5000, 3, "gold", 400, 0}})
    {
        SCOPED_TRACE(expected.Trophies);
        EXPECT_EQ(GetArena(expected.Trophies), expected.Arena);
        EXPECT_EQ(GetIcon(expected.Trophies), expected.Icon);
        EXPECT_EQ(GetResetTrophy(expected.Trophies), expected.ResetTrophy);
        EXPECT_EQ(GetResource(expected.Trophies, DataCenter::Account(), m_Now), expected.Resource);
    }
    EXPECT_EQ(GetNameID(1), (CoreID{"String", 81}));
    EXPECT_EQ(GetNameID(0), CoreID::Empty);
}

TEST_F(Arenas, GuildDonationsDependOnTheArena)
{
    EXPECT_EQ(GetDonate(150), (std::vector{6, 1}));
    EXPECT_EQ(GetDonateRequest(150), (std::vector{12, 0, 3})) << "what is no number keeps its place";
    EXPECT_EQ(GetDonateMax(150), 60);
    // 0 trophies reach no arena and 300 reach arena 2, whose row has no donation fields. Both must
    // read as empty.
    for (const int without : {0, 300}) {
        EXPECT_TRUE(GetDonate(without).empty());
        EXPECT_TRUE(GetDonateRequest(without).empty());
        EXPECT_EQ(GetDonateMax(without), 0);
    }
}

TEST_F(Arenas, TheHighestIsTheLastBelowTheSeasons)
{
    EXPECT_EQ(GetHighestArena(), 2);
    // Now no arena has a ResetTrophy, so the last one is itself the highest. Once the store is
    // unloaded there is none, which gives -1.
    Load({{"ArenaConfig", {{510000001, {{"Arena", 1}}}, {510000002, {{"Arena", 2}}}}}});
    EXPECT_EQ(GetHighestArena(), 2) << "without seasons";
    m_Store.unload();
    EXPECT_EQ(GetHighestArena(), -1);
}

TEST_F(Arenas, VictoriesBringGoldUntilThoseOfTheDayAreUsedUp)
{
    CoreObjects::Account& account = SignIn();
    // The account's count holds until this time, one tick ahead. The limit is 3, so a count of 2
    // still earns arena 1's 20 gold and a count of 3 earns nothing.
    account.BattleRewardValidTimesRefresh(m_Now + 1);
    account.BattleRewardValidTimes(2);
    EXPECT_EQ(GetResource(100, DataCenter::Account(), m_Now), 20);
    account.BattleRewardValidTimes(3);
    EXPECT_EQ(GetResource(100, DataCenter::Account(), m_Now), 0);
    // The time now equals the refresh time, which is enough to end the old count: the account
    // still says 3, yet gold is paid again.
    ++m_Now;
    EXPECT_EQ(GetResource(100, DataCenter::Account(), m_Now), 20);
}

TEST_F(Arenas, ACardIsUnlockedWhereItsRarityListsIt)
{
    EXPECT_EQ(ArenaOf(10), 1);
    EXPECT_EQ(ArenaOf(20), 2) << "arena 1 has it among the common cards";
    // Card 50 is listed as Legendary, which its rarity 5 doesn't match. Card 60 is in no list, and
    // 99 has no row.
    for (const std::int64_t inNone : {50, 60, 99})
        EXPECT_EQ(ArenaOf(inNone), 0) << inNone;

    std::vector<std::pair<int, std::int64_t>> all;
    // This listing ignores rarity. It goes arena by arena and repeats a card for each arena that
    // lists it, so 50 appears and 20 appears twice.
    for (const SArenaCard& card : GetAllCardsFull())
        all.emplace_back(card.Arena->Arena(), card.Card.ID);
    EXPECT_EQ(all, (std::vector<std::pair<int, std::int64_t>>{{1, 10}, {1, 20}, {1, 50}, {2, 20}}));
}

} // namespace
