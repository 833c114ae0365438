// The requests that the client sends on every lobby entry. A feature that implements one of these moves it into its own
// folder.
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/leaderboards.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/messages/mail.h"
#include "net/protocol/messages/map.h"
#include "net/protocol/messages/recommendations.h"
#include "server/requests.h"

using namespace WLClient;

namespace {

NetGetPlayerUpdateInfoAck ServeGetPlayerUpdateInfo(ServerPlayer&, const NetGetPlayerUpdateInfo&) { return {}; }
SERVE(ServeGetPlayerUpdateInfo);

NetGetServerTimestampAck ServeGetServerTimestamp(ServerPlayer& player, const NetGetServerTimestamp&)
{
    return {player.Server.UtcSeconds()};
}
SERVE(ServeGetServerTimestamp);

// Stores the inviter. An invitation without effect isn't the player's fault, so the answer is never an error.
NetRecommendSetAck ServeRecommendSet(ServerPlayer& player, const NetRecommendSet& request)
{
    if (player.Account.Recommend().empty() && player.Server.Accounts.Find(request.accID) &&
        request.accID != player.ID())
        player.Account.Recommend({{std::string(CoreObjects::Account::Category), request.accID}});
    return {};
}
SERVE(ServeRecommendSet);
NetRecommendInfoAck ServeRecommendInfo(ServerPlayer&, const NetRecommendInfo&) { return {}; }
SERVE(ServeRecommendInfo);

// Nobody can send mail yet.
NetMailCountAck ServeMailCount(ServerPlayer& player, const NetMailCount&)
{
    return {ErrorCode::SUCCEED, player.ID(), 0, 0};
}
SERVE(ServeMailCount);

} // namespace
