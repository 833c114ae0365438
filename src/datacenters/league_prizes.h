// What a league's victories count, and how its pool is shared out.
#pragma once

#include <string>
#include <vector>

namespace LeaguePrizes {

constexpr int MatchesPerDay = 10;              // More of them don't count…
constexpr int UncountedMatchText = 1501900004; // …which the server says before each, with this number.

// For beating a player with that score. Who beats a leader catches up faster.
int VictoryPoints(int ownScore, int opponentScore);

// A group's best players count most, so that a small group can beat a big one.
int GroupScore(std::vector<int> scores);

// In gold: what the host's stones add to the pool.
int HostFeeWorth(int stones);

// All prizes together are never more than the pool.
struct Table
{
    struct Range
    {
        int First; // Ranks, from 1.
        int Last;
        int Prize; // Of each.
    };

    int Pool = 0;
    int GroupPrize = 0; // Of each player in the best group.
    std::vector<Range> Ranks = {};

    int OfRank(int rank) const; // 0: none.
    std::string Top3() const;   // The JSON of a LeagueView…
    std::string Detail() const; // …and that of the prize table: {"rank": ["1", "4-10"], "prize": [300, 50]}.
};

// The pool with a league's numbers; `groupWinners` are the players who share the best group's prize.
Table Share(int pool, int joinFee, int participants, int groupWinners);

} // namespace LeaguePrizes
