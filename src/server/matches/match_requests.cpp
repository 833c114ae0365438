// Joining a match, and the players' and spectators' actions there.
#include "datacenters/player_progress.h"
#include "net/protocol/messages/account.h"
#include "server/leagues/league_matches.h"
#include "server/matches/match_entry.h"
#include "server/matches/match_players.h"
#include "server/matches/missed_results.h"
#include "server/matches/server_match.h"
#include "server/requests.h"

using namespace WLClient;

namespace {

NetUniversalRequestAck ServeMatchRequest(ServerPlayer& player, const NetMatchRequest& request)
{
    RefuseVersionMismatch(request.abVersion);
    const bool needsInvitation = request.type == MatchType::NonMatchGame;
    RefuseUnless(MatchRules::Of(request.type).PlayerCount > 0 && !needsInvitation, ErrorCode::ERROR_INVALID_PARAM);
    RefuseUnlessFreeToPlay(player);
    if (request.type == MatchType::LeagueGame)
        LeagueMatches::Enter(player);
    const bool isForBeginners = request.type == MatchType::ProtectedNormalGame;
    const bool isAllowed = !isForBeginners || KSGameTools::PlaysProtectedMatches(player.Account);
    player.Server.Matches.Request({&player}, isAllowed ? request.type : MatchType::NormalGame);
    return {request.requestID, ErrorCode::SUCCEED};
}
SERVE(ServeMatchRequest);

void ServeCancelMatch(ServerPlayer& player, const NetCancelMatch&) { player.Server.Matches.Cancel(player); }
SERVE(ServeCancelMatch);

// The player's own match, or one to watch.
NetQueryUnfinishedGameAck ServeQueryUnfinishedGame(ServerPlayer& player, const NetQueryUnfinishedGame& request)
{
    ServerMatches& matches = player.Server.Matches;
    ServerMatch* const own = matches.FindFor(player);
    ServerMatch* const match = request.matchID == 0 ? own : matches.Find(request.matchID);
    RefuseUnless(match, ErrorCode::ERROR_DATA_NOT_FOUND);
    RefuseVersionMismatch(request.abVersion);
    RefuseUnless(!own || own == match, ErrorCode::ERROR_MATCH_ALREADY_REGISTERED);
    const WLNetGameServerInfo info = match->Admit(player);
    return {info.Host, info.Port, info.MatchID, info.Token, ErrorCode::SUCCEED};
}
SERVE(ServeQueryUnfinishedGame);

NetGetAccountStatusAck ServeGetAccountStatus(ServerPlayer& player, const NetGetAccountStatus& request)
{
    NetGetAccountStatusAck answer{};
    for (const std::int64_t id : request.accIDs) {
        if (const ServerPlayer* const other = player.Server.Accounts.Find(id)) {
            const ServerMatch* const match = player.Server.Matches.FindFor(*other);
            answer.accID2Info[id] = {other->Account.Status(), match ? match->ID() : 0};
        }
    }
    return answer;
}
SERVE(ServeGetAccountStatus);

// The token opens this match and nothing else.
NetMatchCheckInAck ServeMatchCheckIn(ServerClient& client, const NetMatchCheckIn& request)
{
    ServerPlayer* const player = client.Server.Accounts.Find(request.accountID);
    ServerMatch* const match = client.Server.Matches.Find(request.matchID);
    if (!player || !match || !match->HasAdmitted(*player, request.token))
        return {};
    client.LogIn(*player, match->ID());
    return match->CheckIn(*player);
}
SERVE(ServeMatchCheckIn);

// Null once it is settled: later messages are ignored.
ServerMatch* MatchCheckedInto(ServerPlayer& player) { return player.Server.Matches.Find(player.Client->MatchID); }

void ServeMatchStart(ServerPlayer& player, const NetMatchStart&)
{
    if (ServerMatch* const match = MatchCheckedInto(player))
        match->GetReady(player);
}
SERVE_IN_MATCH(ServeMatchStart);

void ServeSendAction(ServerPlayer& player, const NetSendAction& request)
{
    if (ServerMatch* const match = MatchCheckedInto(player))
        match->Act(player, request.actions);
    else // His link works, so he sees the end by himself.
        MissedResults::Forget(player);
}
SERVE_IN_MATCH(ServeSendAction);

void ServeAudienceAction(ServerPlayer& player, const NetMatchAudienceAction& request)
{
    if (ServerMatch* const match = MatchCheckedInto(player))
        match->Cheer(player, request.action);
}
SERVE_IN_MATCH(ServeAudienceAction);

} // namespace
