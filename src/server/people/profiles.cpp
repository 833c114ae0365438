// Players look at each other's profiles.
#include "server/people/player_views.h"
#include "server/requests.h"

namespace {

WLClient::NetGetPlayerDetailAck ServePlayerDetail(ServerPlayer& player, const WLClient::NetGetPlayerDetail& request)
{
    const ServerPlayer* const shown = player.Server.Accounts.Find(request.accID);
    RefuseUnless(shown, WLClient::ErrorCode::ERROR_DATA_NOT_FOUND);
    return {WLClient::ErrorCode::SUCCEED, MakePlayerView(*shown), {}};
}
SERVE(ServePlayerDetail);

} // namespace
