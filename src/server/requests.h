// Everything that the server answers. To add a request, write a function for it, declared here and defined in the file
// of its family under requests/:
//
//   WLClient::NetCardEvolutionAck Serve(ServerPlayer& player, const WLClient::NetCardEvolution& request);
//
// It changes player.Account and the records that this names, and returns the answer, whose `records` fill by
// themselves. Where it can't do what is asked, it throws Refusal. Requests with a ServerClient in place of the player
// are served before the login, too. One that returns nothing sends what it has to say by client.Send().
#pragma once

#include "net/protocol/catalogue.h"

class ServerClient;
class ServerPlayer;

// The answer will have this code, and the records stay as the function has left them.
struct Refusal
{
    WLClient::ErrorCode Code;
};

// login.cpp
WLClient::NetPong Serve(ServerClient&, const WLClient::NetPing&);
WLClient::NetCheckVersionAck Serve(ServerClient&, const WLClient::NetCheckVersion&);
WLClient::NetGetRCodeAck Serve(ServerClient&, const WLClient::NetGetRCode&);
WLClient::NetGetSocialInfoAck Serve(ServerClient&, const WLClient::NetGetSocialInfo&);
WLClient::NetMemberLoginAck Serve(ServerClient&, const WLClient::NetMemberLogin&);
WLClient::NetUniversalRequestAck Serve(ServerClient&, const WLClient::NetLogin&);
WLClient::NetGetPlayerInfoAck Serve(ServerPlayer&, const WLClient::NetGetPlayerInfo&);

// lobby.cpp
WLClient::NetGetPlayerUpdateInfoAck Serve(ServerPlayer&, const WLClient::NetGetPlayerUpdateInfo&);
WLClient::NetGetServerTimestampAck Serve(ServerPlayer&, const WLClient::NetGetServerTimestamp&);
WLClient::NetGetChestInfoAck Serve(ServerPlayer&, const WLClient::NetGetChestInfo&);
WLClient::NetSeasonRenewAck Serve(ServerPlayer&, const WLClient::NetSeasonRenew&);
WLClient::NetShopGetPromotionSettingsAck Serve(ServerPlayer&, const WLClient::NetShopGetPromotionSettings&);
WLClient::NetGetShopsAck Serve(ServerPlayer&, const WLClient::NetGetShops&);
WLClient::NetGuildDonateReceiveAck Serve(ServerPlayer&, const WLClient::NetGuildDonateReceive&);
WLClient::NetRecommendSetAck Serve(ServerPlayer&, const WLClient::NetRecommendSet&);
WLClient::NetRecommendInfoAck Serve(ServerPlayer&, const WLClient::NetRecommendInfo&);
WLClient::NetMissionRefreshAck Serve(ServerPlayer&, const WLClient::NetMissionRefresh&);
WLClient::NetGetRandomSeedAck Serve(ServerPlayer&, const WLClient::NetGetRandomSeed&);

// matches.cpp
WLClient::NetUniversalRequestAck Serve(ServerPlayer&, const WLClient::NetMatchRequest&);
void Serve(ServerPlayer&, const WLClient::NetCancelMatch&);
WLClient::NetQueryUnfinishedGameAck Serve(ServerPlayer&, const WLClient::NetQueryUnfinishedGame&);
WLClient::NetMatchInviteNotifyAck Serve(ServerPlayer&, const WLClient::NetMatchInviteNotify&);
WLClient::NetMatchCheckInAck Serve(ServerClient&, const WLClient::NetMatchCheckIn&);
void Serve(ServerPlayer&, const WLClient::NetMatchStart&);
void Serve(ServerPlayer&, const WLClient::NetSendAction&);
