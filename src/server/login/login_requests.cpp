// Logging in: on the login server, then in the lobby.
#include "coreobjects/records/game_config.h"
#include "datacenters/json_text.h"
#include "net/protocol/messages/account.h"
#include "net/protocol/messages/connection.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/shared_version.h"
#include "server/account/platform_accounts.h"
#include "server/economy/daily_reset.h"
#include "server/hooks.h"
#include "server/make_code.h"
#include "server/requests.h"

using namespace WLClient;

namespace {

void CheckProtocol(std::uint16_t version)
{
    if (version != PROTOCOL_VERSION)
        throw Refusal{ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED};
}

NetPong ServePing(ServerClient&, const NetPing&) { return {}; }
SERVE(ServePing);

NetCheckVersionAck ServeCheckVersion(ServerClient&, const NetCheckVersion& request)
{
    CheckProtocol(request.version);
    RefuseUnless(request.sharedVersion == SharedVersion, ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED);
    return {};
}
SERVE(ServeCheckVersion);

// The code identifies the player who is linked to the device's platform account, or else for a new one.
NetGetRCodeAck ServeGetRCode(ServerClient& client, const NetGetRCode& request)
{
    constexpr int MaxAccounts = 3; // A client needs one.
    RefuseUnless(client.AccountsMade < MaxAccounts, ErrorCode::ERROR_UNAUTHORIZED);
    ++client.AccountsMade;
    GameServer& server = client.Server;
    auto& platform = server.Service<PlatformAccounts>();
    const PlatformAccount account{request.socialType, request.socialID};
    const std::string code = MakeCode();
    if (!platform.IsConfirmed(account, request.deviceID))
        server.Accounts.Create(code);
    else if (ServerPlayer* const owner = platform.FindOwner(account))
        server.Accounts.ChangeCode(*owner, code);
    else
        platform.Link(account, server.Accounts.Create(code));
    return {code, ErrorCode::SUCCEED, 0};
}
SERVE(ServeGetRCode);

NetGetSocialInfoAck ServeGetSocialInfo(ServerClient& client, const NetGetSocialInfo& request)
{
    const ServerPlayer* const owner =
        client.Server.Service<PlatformAccounts>().FindOwner({request.socialType, request.socialID});
    RefuseUnless(owner, ErrorCode::ERROR_DATA_NOT_FOUND);
    return {ErrorCode::SUCCEED, 0, owner->ID(), owner->Account.Level(), owner->Account.PlayerName()};
}
SERVE(ServeGetSocialInfo);

NetMemberLoginAck ServeMemberLogin(ServerClient& client, const NetMemberLogin& request)
{
    CheckProtocol(request.version);
    if (!client.Server.Accounts.FindByCode(JsonText(request.loginData)["rcode"].Text()))
        throw Refusal{ErrorCode::ERROR_MEMBER_LOGIN_RCODE_FAIL};
    const IPEndPoint lobby = client.Server.LobbyAddress();
    return {ErrorCode::SUCCEED, lobby.Address, lobby.Port, 0};
}
SERVE(ServeMemberLogin);

NetUniversalRequestAck ServeLogin(ServerClient& client, const NetLogin& request)
{
    if (request.dataVersion != CoreObjects::GameConfig::InForce(0, client.Server.Records).ABVersion())
        throw Refusal{ErrorCode::ERROR_ABVERSION_NOT_MATCHED};
    const JsonText device(request.loginData);
    ServerPlayer* const player = client.Server.Accounts.FindByCode(device["RCode"].Text());
    if (!player)
        throw Refusal{ErrorCode::ERROR_ACCOUNT_NOT_EXIST};
    client.Server.Transactions.AfterCommit([&client, player] { client.LogIn(*player); }); // Before what the steps send.
    player->Account.LastLoginDate(client.Server.UtcSeconds());
    player->Account.Language(device["language"].Text());
    player->Account.Location(device["countryCode"].Text());
    player->Account.BundleVersion(device["bundleVersion"].Text());
    ServerHooks::All().Login.Run(*player);
    ResetIfNewDay(*player);
    return {request.requestID, ErrorCode::SUCCEED};
}
SERVE(ServeLogin);

NetGetPlayerInfoAck ServeGetPlayerInfo(ServerPlayer& player, const NetGetPlayerInfo&)
{
    player.Client->Updates.Resend();
    return {player.ID(), {}};
}
SERVE(ServeGetPlayerInfo);

} // namespace
