// Coming into a match, and what its players do there.
#include "coreobjects/records/game_config.h"
#include "net/protocol/messages/battle.h"
#include "net/protocol/messages/matches.h"
#include "server/requests.h"

using namespace WLClient;

namespace {

NetUniversalRequestAck ServeMatchRequest(ServerPlayer& player, const NetMatchRequest& request)
{
    GameServer& server = player.Server;
    if (request.abVersion != CoreObjects::GameConfig::InForce(0, server.Records).ABVersion())
        throw Refusal{ErrorCode::ERROR_ABVERSION_NOT_MATCHED};
    if (server.Matches.FindFor(player))
        throw Refusal{ErrorCode::ERROR_MATCH_ALREADY_REGISTERED};
    server.Matches.Request(player, request.type);
    return {request.requestID, ErrorCode::SUCCEED};
}
SERVE(ServeMatchRequest);

void ServeCancelMatch(ServerPlayer& player, const NetCancelMatch&) { player.Server.Matches.Cancel(player); }
SERVE(ServeCancelMatch);

NetQueryUnfinishedGameAck ServeQueryUnfinishedGame(ServerPlayer& player, const NetQueryUnfinishedGame& request)
{
    // Others' matches can't be watched yet.
    const ServerMatch* const match = request.matchID == 0 ? player.Server.Matches.FindFor(player) : nullptr;
    if (!match)
        throw Refusal{ErrorCode::ERROR_DATA_NOT_FOUND};
    const WLNetGameServerInfo info = *match->InfoFor(player);
    return {info.Host, info.Port, info.MatchID, info.Token, ErrorCode::SUCCEED};
}
SERVE(ServeQueryUnfinishedGame);

// Invitations aren't built yet, so none is open.
NetMatchInviteNotifyAck ServeMatchInviteNotify(ServerPlayer&, const NetMatchInviteNotify&)
{
    throw Refusal{ErrorCode::ERROR_DATA_NOT_FOUND};
}
SERVE(ServeMatchInviteNotify);

// The token opens this match and nothing else.
NetMatchCheckInAck ServeMatchCheckIn(ServerClient& client, const NetMatchCheckIn& request)
{
    ServerPlayer* const player = client.Server.Accounts.Find(request.accountID);
    ServerMatch* const match = client.Server.Matches.Find(request.matchID);
    const auto info = player && match ? match->InfoFor(*player) : std::nullopt;
    if (!info || info->Token != request.token)
        return {};
    client.LogIn(*player, match->ID());
    return match->CheckIn(*player);
}
SERVE(ServeMatchCheckIn);

void ServeMatchStart(ServerPlayer& player, const NetMatchStart&)
{
    if (ServerMatch* const match = player.Server.Matches.Find(player.Client->MatchID))
        match->GetReady(player);
}
SERVE_IN_MATCH(ServeMatchStart);

void ServeSendAction(ServerPlayer& player, const NetSendAction& request)
{
    if (ServerMatch* const match =
            player.Server.Matches.Find(player.Client->MatchID)) // What comes after the end means nothing.
        match->Act(player, request.actions);
}
SERVE_IN_MATCH(ServeSendAction);

} // namespace
