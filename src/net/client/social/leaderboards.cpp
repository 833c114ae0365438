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

Leaderboards& TheLeaderboards() { return Session::Current().Get<Leaderboards>(); }

} // namespace

NetAsyncOperation GetLeaderboard(ELeaderboardType type, ELeaderboardLocation location)
{
    return TheLeaderboards().Requests.Ask(NetLeaderboardGet{type, location}, {type, location});
}

const KSLeaderboardInfo* GetCachedLeaderboard(ELeaderboardType type, ELeaderboardLocation location)
{
    const auto found = TheLeaderboards().Pages.find({type, location});
    return found == TheLeaderboards().Pages.end() ? nullptr : &found->second;
}

void Receive(NetLeaderboardGetAck&& answer)
{
    // An unavailable board arrives empty; keep the cached page then.
    if (!answer.page.Current.empty() || !answer.page.Previous.empty())
        TheLeaderboards().Pages.insert_or_assign(TheLeaderboards().Requests.Asked(), std::move(answer.page));
    TheLeaderboards().Requests.Finish({}, ErrorCode::SUCCEED);
}

} // namespace WLClient
