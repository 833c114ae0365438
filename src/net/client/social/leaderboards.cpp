#include "net/client/social/leaderboards.h"

#include "net/client/requests_in_turn.h"

namespace WLClient {

namespace {

using Board = std::pair<ELeaderboardType, ELeaderboardLocation>;

struct Leaderboards
{
    RequestsInTurn<NetLeaderboardGetAck, Board> Requests;
    std::map<Board, KSLeaderboardInfo> Pages;
};

Leaderboards& GetLeaderboardsState() { return Session::Current().Get<Leaderboards>(); }

} // namespace

NetAsyncOperation GetLeaderboard(ELeaderboardType type, ELeaderboardLocation location)
{
    return GetLeaderboardsState().Requests.Ask(NetLeaderboardGet{type, location}, {type, location});
}

const KSLeaderboardInfo* GetCachedLeaderboard(ELeaderboardType type, ELeaderboardLocation location)
{
    const auto found = GetLeaderboardsState().Pages.find({type, location});
    return found == GetLeaderboardsState().Pages.end() ? nullptr : &found->second;
}

void Receive(NetLeaderboardGetAck&& answer)
{
    GetLeaderboardsState().Pages.insert_or_assign(GetLeaderboardsState().Requests.Asked(), std::move(answer.page));
    GetLeaderboardsState().Requests.Finish({}, ErrorCode::SUCCEED);
}

} // namespace WLClient
