// Coming into a match, and what its players do there.
#include "coreobjects/records/game_config.h"
#include "server/requests.h"
#include "server/server_client.h"

using namespace WLClient;

NetUniversalRequestAck Serve(ServerPlayer& player, const NetMatchRequest& request)
{
    GameServer& server = player.Server;
    if (request.abVersion != CoreObjects::GameConfig::InForce(0, server.Records).ABVersion())
        throw Refusal{ErrorCode::ERROR_ABVERSION_NOT_MATCHED};
    // A player whom FindFor() already places in a match can't ask for another.
    if (server.Matches.FindFor(player))
        throw Refusal{ErrorCode::ERROR_MATCH_ALREADY_REGISTERED};
    server.Matches.Request(player, request.type);
    return {request.requestID, ErrorCode::SUCCEED};
}

void Serve(ServerPlayer& player, const NetCancelMatch&) { player.Server.Matches.Cancel(player); }

NetQueryUnfinishedGameAck Serve(ServerPlayer& player, const NetQueryUnfinishedGame& request)
{
    // Others' matches can't be watched yet.
    const ServerMatch* const match = request.matchID == 0 ? player.Server.Matches.FindFor(player) : nullptr;
    // Null for a matchID other than 0 as well as for a player without a match, so both get the
    // same error.
    if (!match)
        throw Refusal{ErrorCode::ERROR_DATA_NOT_FOUND};
    // InfoFor() may come back empty. It is read unchecked here because the match was found for
    // this very player; NetMatchCheckIn finds its match by number and has to test the result.
    const WLNetGameServerInfo info = *match->InfoFor(player);
    return {info.Host, info.Port, info.MatchID, info.Token, ErrorCode::SUCCEED};
}

// Invitations aren't built yet, so none is open.
NetMatchInviteNotifyAck Serve(ServerPlayer&, const NetMatchInviteNotify&)
{
    throw Refusal{ErrorCode::ERROR_DATA_NOT_FOUND};
}

// The token stands for the login.
NetMatchCheckInAck Serve(ServerClient& client, const NetMatchCheckIn& request)
{
    ServerPlayer* const player = client.Server.Accounts.Find(request.accountID);
    ServerMatch* const match = client.Server.Matches.Find(request.matchID);
    const auto info = player && match ? match->InfoFor(*player) : std::nullopt;
    // An unknown account, an unknown match, no info for this player and a wrong token all get the
    // same default answer, and nobody is logged in.
    if (!info || info->Token != request.token)
        return {};
    // Must stay behind the token check, since the account is merely named by the request.
    client.LogIn(*player);
    return match->CheckIn(*player);
}

void Serve(ServerPlayer& player, const NetMatchStart&)
{
    // Without a match the message is dropped silently rather than refused.
    if (ServerMatch* const match = player.Server.Matches.FindFor(player))
        match->GetReady(player);
}

void Serve(ServerPlayer& player, const NetSendAction& request)
{
    if (ServerMatch* const match = player.Server.Matches.FindFor(player)) // What comes after the end means nothing.
        match->Act(player, request.actions);
}
