// Player-created leagues.
#pragma once

#include "net/client/requests_in_turn.h"
#include "net/protocol/messages/leagues.h"

namespace WLClient {

inline auto CreateLeague(std::string title, std::string desc, std::string groupNames, std::uint32_t startTime,
                         std::uint32_t durationType, std::uint32_t scaleType, std::string password)
{
    return Ask(NetLeagueCreate{std::move(title), std::move(desc), std::move(groupNames), startTime, durationType,
                               scaleType, std::move(password)});
}
// The flags are NetLeagueEditInfo::Changes.
inline auto EditLeagueInfo(std::uint8_t flags, std::string desc, std::string groupNames, std::uint32_t preparingSecs,
                           std::uint32_t durationType, std::string password)
{
    return Ask(NetLeagueEditInfo{flags, std::move(desc), std::move(groupNames), preparingSecs, durationType,
                                 std::move(password)});
}

// One league's page may ask while another search is still on its way: each gets its own answer.
inline auto QueryRecommendedLeague() { return AskInTurn(NetLeagueQuery{}); }
inline auto QueryLeague(std::int32_t leagueID) { return AskInTurn(NetLeagueQuery{{}, leagueID}); }
inline auto QueryLeague(std::string keyword) { return AskInTurn(NetLeagueQuery{std::move(keyword), 0}); }

inline auto QueryLeaguePlayer(std::int32_t leagueID, std::uint32_t offset, std::uint32_t count)
{
    return Ask(NetLeaguePlayerQuery{leagueID, offset, count});
}

inline auto JoinLeague(std::int64_t leagueID, std::uint32_t grpIdx, std::string password)
{
    return Ask(NetLeagueJoin{leagueID, grpIdx, std::move(password)});
}

struct LeagueReward
{
    std::optional<NetAsyncOperationOf<NetLeagueGetRewardAck>> Last;
};

// With `redeem` the player claims the reward; otherwise this only queries it. The page may still do so when he claims
// it: each gets its own answer.
inline auto GetLeagueReward(bool redeem)
{
    return Session::Current().Get<LeagueReward>().Last.emplace(AskInTurn(NetLeagueGetReward{redeem}));
}
inline auto QueryLeaguePrizeDetail(std::int64_t leagueID) { return Ask(NetLeagueQueryPrizeDetail{leagueID}); }

// The last result of GetLeagueReward(): no rank and no prizes until it has succeeded.
inline int LastLeagueReward(std::int32_t NetLeagueGetRewardAck::*field, int nothing)
{
    const auto& last = Session::Current().Get<LeagueReward>().Last;
    return last && !last->isError() ? last->data().*field : nothing;
}
inline int LeagueRank() { return LastLeagueReward(&NetLeagueGetRewardAck::rank, -1); }
inline int LeaguePrize() { return LastLeagueReward(&NetLeagueGetRewardAck::prize, 0); }
inline int LeagueGroupPrize() { return LastLeagueReward(&NetLeagueGetRewardAck::grpPrize, 0); }

} // namespace WLClient
