#include "net/client/leaderboards.h"

#include "net/client/requests_in_turn.h"

namespace WLClient {

namespace {

using Board = std::pair<ELeaderboardType, ELeaderboardLocation>;

struct Leaderboards
{
    RequestsInTurn<NetLeaderboardGetAck, Board> Requests;
    std::map<Board, KSLeaderboardInfo> Pages;
};

Leaderboards& State() { return Session::Current().Get<Leaderboards>(); }

} // namespace

NetAsyncOperation GetLeaderboard(ELeaderboardType type, ELeaderboardLocation location)
{
    return State().Requests.Ask(NetLeaderboardGet{type, location}, {type, location});
}

const KSLeaderboardInfo* GetCachedLeaderboard(ELeaderboardType type, ELeaderboardLocation location)
{
    const auto found = State().Pages.find({type, location});
    return found == State().Pages.end() ? nullptr : &found->second;
}

void Receive(NetLeaderboardGetAck&& answer)
{
    // A board that the server can't give comes empty; the older page is better than none.
    if (!answer.page.Current.empty() || !answer.page.Previous.empty())
        State().Pages.insert_or_assign(State().Requests.Asked(), std::move(answer.page));
    State().Requests.Finish({}, ErrorCode::SUCCEED);
}

} // namespace WLClient
