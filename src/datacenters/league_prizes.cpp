#include "datacenters/league_prizes.h"

#include "coreobjects/number_lists.h"
#include "datacenters/game_config.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

using KSGameConfigDataCenter::GConfig;

namespace LeaguePrizes {

// Two parallel lists: the last place of each segment, and the weight of its places. Those after the last segment have
// none.
static int WeightOf(int place, const std::vector<int>& segments, const std::vector<int>& weights)
{
    const auto segment = std::ranges::find_if(segments, [place](int last) { return place <= last; });
    return NumberLists::ValueAt(weights, static_cast<int>(segment - segments.begin()));
}

int VictoryPoints(int ownScore, int opponentScore)
{
    const CoreObjects::GameConfig& config = GConfig();
    const int steps = std::max(0, opponentScore - ownScore) / std::max(1, config.LeagueBonusDistance());
    return std::min(config.LeagueBonusMin() + steps * config.LeagueBonusPer(), config.LeagueBonusMax());
}

int GroupScore(std::vector<int> scores)
{
    const std::vector<int> segments = NumberLists::Serials(GConfig().LeagueSubScoreSegment());
    const std::vector<int> weights = NumberLists::Serials(GConfig().LeagueSubScoreWeight());
    std::ranges::sort(scores, std::greater());
    std::int64_t sum = 0;
    for (int place = 1; const int score : scores)
        sum += std::int64_t{score} * WeightOf(place++, segments, weights);
    return static_cast<int>(sum / 100);
}

int HostFeeWorth(int stones) { return static_cast<int>(stones * GConfig().LeagueRewardStoneRate()); }

int Table::OfRank(int rank) const
{
    const auto range =
        std::ranges::find_if(Ranks, [rank](const Range& r) { return r.First <= rank && rank <= r.Last; });
    return range == Ranks.end() ? 0 : range->Prize;
}

std::string Table::Top3() const
{
    nlohmann::json prizes = nlohmann::json::array();
    for (int rank = 1; rank <= 3 && OfRank(rank) > 0; ++rank)
        prizes.push_back(OfRank(rank));
    return prizes.dump();
}

std::string Table::Detail() const
{
    nlohmann::json ranks = nlohmann::json::array(), prizes = nlohmann::json::array();
    for (const Range& range : Ranks) {
        const std::string first = std::to_string(range.First);
        ranks.push_back(range.First == range.Last ? first : first + "-" + std::to_string(range.Last));
        prizes.push_back(range.Prize);
    }
    return nlohmann::json{{"rank", ranks}, {"prize", prizes}}.dump();
}

Table Share(int pool, int joinFee, int participants, int groupWinners)
{
    const CoreObjects::GameConfig& config = GConfig();
    const std::vector<int> segments = NumberLists::Serials(config.LeagueRewardSegment());
    const std::vector<int> weights = NumberLists::Serials(config.LeagueRewardPercent());
    const int forGroup = static_cast<int>(pool * std::clamp(config.LeagueRewardTopGroupPrizeCoef(), 0.0, 1.0));
    Table table{pool, forGroup / std::max(1, groupWinners)};

    // A part of the players gets a prize, but nobody one that isn't worth the fee.
    const auto prizeOf = [&](int place, int places) {
        std::int64_t sum = 0;
        for (int other = 1; other <= places; ++other)
            sum += WeightOf(other, segments, weights);
        const std::int64_t weight = WeightOf(place, segments, weights);
        return sum > 0 ? static_cast<int>((pool - forGroup) * weight / sum) : 0;
    };
    int places = std::max(1, static_cast<int>(std::ceil(participants * config.LeagueRewardRankPrizeNumCoef())));
    while (places > 1 && prizeOf(places, places) < config.LeagueRewardMinMult() * joinFee)
        --places;
    for (int first = 1; const int last : segments) {
        if (first <= places)
            table.Ranks.push_back({first, std::min(last, places), prizeOf(first, places)});
        first = last + 1;
    }
    return table;
}

} // namespace LeaguePrizes
