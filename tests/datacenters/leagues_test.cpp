// The rules of leagues: full groups, group names, and how the pool is shared out.
#include "datacenters/league_prizes.h"
#include "datacenters/leagues.h"
#include "tests/datacenters/game.h"

#include <gtest/gtest.h>

namespace {

class Leagues : public Game
{
protected:
    Leagues()
    {
        // A group may hold 25 percent of the players plus a tolerance of 5, and the limit starts
        // at 40 players. The list "80 x 600" has an unreadable entry on purpose.
        Load({{"GameConfig", {}}}, {{"LeagueSubForbidPer", 25},
                                    {"LeagueSubForbidMin", 40},
                                    {"LeagueSubForbidTolerance", 5},
                                    {"LeagueMaxGroupNameLength", 5},
                                    {"LeagueHostFeeList", "80 x 600"},
                                    {"LeagueSubScoreSegment", "2 4"},
                                    {"LeagueSubScoreWeight", "100 50"},
                                    {"LeagueRewardTopGroupPrizeCoef", 0.3},
                                    {"LeagueRewardRankPrizeNumCoef", 0.3},
                                    {"LeagueRewardMinMult", 1.0},
                                    {"LeagueRewardSegment", "1 2 3 10 30"},
                                    {"LeagueRewardPercent", "30 20 14 4 1"}});
    }
};

TEST_F(Leagues, AGroupIsFullOnceItHasMoreThanItsShare)
{
    using LeagueRules::IsGroupFull;
    // 25 percent of 100 is 25, and the tolerance makes it 30: the 31st member is one too many, the
    // 30th isn't.
    EXPECT_TRUE(IsGroupFull(0, 4, 100, 31));
    EXPECT_FALSE(IsGroupFull(0, 4, 100, 30));
    // With 39 players the limit doesn't apply yet, even if one group has them all.
    EXPECT_FALSE(IsGroupFull(0, 4, 39, 39));
    EXPECT_FALSE(IsGroupFull(0, 3, 100, 100)); // Three such shares don't hold everybody.
    // The first argument is the group's index, so 4 is past the last of four groups and counts as
    // full.
    EXPECT_TRUE(IsGroupFull(4, 4, 100, 0));
}

TEST_F(Leagues, TextsOfTheHostAreChecked)
{
    using namespace LeagueRules;
    // The first element is spelled out as a std::pair, which gives the compiler the type of the
    // others. "äöüßé" is five characters in ten bytes and passes, and a no-break space counts as
    // blank.
    for (const auto& [names, isAllowed] : {std::pair(std::vector<std::string>{"Ä", "äöüßé"}, true),
                                           {{"Red", "Red"}, false},
                                           {{"Red", " \u00a0"}, false},
                                           {{"123456"}, false},
                                           {{"a\nb"}, false},
                                           {{"1", "2", "3", "4", "5", "6", "7"}, false},
                                           {{}, false}})
    {
        EXPECT_EQ(AreGroupNames(names), isAllowed) << ToJson(names);
        // Reading doesn't judge: names that AreGroupNames() refuses still come back unchanged.
        EXPECT_EQ(GroupNames(ToJson(names)), names);
    }
    for (const char* const malformed : {"", "[", "{}", "7"})
        EXPECT_TRUE(GroupNames(malformed).empty());
    // The unreadable entry becomes 0 and keeps its place, so the indices of the other fees don't
    // shift.
    EXPECT_EQ(HostFees(), (std::vector{80, 0, 600}));
}

TEST_F(Leagues, AllPrizesTogetherAreAtMostThePool)
{
    for (const int fee : {0, 50, 500})
        for (const int participants : {0, 1, 2, 7, 17, 100})
            for (const int groupWinners : {0, 1, 13, participants}) {
                // The pool grows with the fees paid. The numbers of winners include 0 and some
                // above the number of participants.
                const int pool = 800 + fee * participants;
                const LeaguePrizes::Table table = LeaguePrizes::Share(pool, fee, participants, groupWinners);
                // Starting from the pool bounds the first prize. After that, no rank may get more
                // than the one before it.
                int paid = table.GroupPrize * groupWinners, last = pool;
                for (int rank = 1; rank <= participants; ++rank) {
                    EXPECT_LE(table.OfRank(rank), last);
                    last = table.OfRank(rank);
                    paid += last;
                }
                EXPECT_LE(paid, pool);
                if (participants > 0 && groupWinners > 0) {
                    // Rounding down may leave a remainder, but with winners of both kinds it must
                    // stay below about a tenth of the pool.
                    EXPECT_GT(paid, pool * 9 / 10) << fee << " " << participants << " " << groupWinners;
                }
            }
    // The ranks share 70 percent of 5800, which is 4060. Their weights are 30 + 20 + 14 + 7 × 4 =
    // 92, so the first gets 4060 × 30 / 92 = 1323, rounded down. Ranks 11 to 30 would get less
    // than the fee of 50, and the table ends at rank 10.
    const LeaguePrizes::Table table = LeaguePrizes::Share(5800, 50, 100, 25);
    EXPECT_EQ(table.Detail(), R"({"prize":[1323,882,617,176],"rank":["1","2","3","4-10"]})");
    EXPECT_EQ(table.Top3(), "[1323,882,617]");
    // The scores are ranked first: 50 and 40 count in full, 30 and 20 by half, and 10 not at all.
    EXPECT_EQ(LeaguePrizes::GroupScore({10, 40, 20, 30, 50}), 90 + 25);
}

} // namespace
