// What clients report without waiting for an answer.
#include "net/protocol/messages/reports.h"
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/rewards.h"
#include "server/requests.h"

namespace {

void StoreTournamentSession(ServerPlayer& player, const WLClient::NetAmazonGameOnSessionUpdate& report)
{
    if (!report.playerToken.empty())
        player.Account.GameOnPlayerToken(report.playerToken);
    player.Account.GameOnSessionID(report.sessionID);
}
SERVE(StoreTournamentSession);

// The server rates the matches itself.
void IgnoreBrilliantScore(ServerPlayer&, const WLClient::NetUploadBrilliantScore&) {}
SERVE(IgnoreBrilliantScore);

// The web service keeps these links. It tells no server about them.
void IgnoreSocialBind(ServerPlayer&, const WLClient::NetSocialBind&) {}
SERVE(IgnoreSocialBind);
void IgnoreSocialUnbind(ServerPlayer&, const WLClient::NetSocialUnbind&) {}
SERVE(IgnoreSocialUnbind);

} // namespace
