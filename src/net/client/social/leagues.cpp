#include "net/client/social/leagues.h"

#include "net/client/requests_in_turn.h"

namespace WLClient {

static auto& LeagueQueries() { return Session::Current().Get<RequestsInTurn<NetLeagueQueryAck>>(); }

NetAsyncOperationOf<NetLeagueQueryAck> QueryLeague(const NetLeagueQuery& query) { return LeagueQueries().Ask(query); }

void Receive(NetLeagueQueryAck&& answer)
{
    const ErrorCode code = answer.errorCode;
    LeagueQueries().Finish(std::move(answer), code);
}

} // namespace WLClient
