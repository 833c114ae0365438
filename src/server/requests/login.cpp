// Logging in: on the login server, then in the lobby.
#include "coreobjects/records/game_config.h"
#include "datacenters/json_text.h"
#include "server/make_code.h"
#include "server/requests.h"
#include "server/server_client.h"

using namespace WLClient;

namespace {

void CheckProtocol(std::uint16_t version)
{
    // Only an equal version passes, so a newer client is refused like an older one.
    if (version != PROTOCOL_VERSION)
        throw Refusal{ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED};
}

} // namespace

NetPong Serve(ServerClient&, const NetPing&) { return {}; }

NetCheckVersionAck Serve(ServerClient&, const NetCheckVersion& request)
{
    CheckProtocol(request.version);
    return {};
}

// The code stands for a new player.
NetGetRCodeAck Serve(ServerClient& client, const NetGetRCode&)
{
    const std::string code = MakeCode();
    // The code is the key by which the account is found again: the client sends it as "rcode" in
    // NetMemberLogin and as "RCode" in NetLogin.
    client.Server.Accounts.Create(code);
    return {code, ErrorCode::SUCCEED, 0};
}

// Players can't tie their account to another one yet.
NetGetSocialInfoAck Serve(ServerClient&, const NetGetSocialInfo&) { throw Refusal{ErrorCode::ERROR_DATA_NOT_FOUND}; }

// Logs nobody in: it checks that the code belongs to an account and points the client to the
// lobby, where NetLogin does the rest.
NetMemberLoginAck Serve(ServerClient& client, const NetMemberLogin& request)
{
    CheckProtocol(request.version);
    if (!client.Server.Accounts.FindByCode(JsonText(request.loginData)["rcode"].Text()))
        throw Refusal{ErrorCode::ERROR_MEMBER_LOGIN_RCODE_FAIL};
    const IPEndPoint lobby = client.Server.LobbyAddress();
    return {ErrorCode::SUCCEED, lobby.Address, lobby.Port, 0};
}

NetUniversalRequestAck Serve(ServerClient& client, const NetLogin& request)
{
    // Comes before the account is looked up, so a client with other data is turned away without a
    // change to any player.
    if (request.dataVersion != CoreObjects::GameConfig::InForce(0, client.Server.Records).ABVersion())
        throw Refusal{ErrorCode::ERROR_ABVERSION_NOT_MATCHED};
    const JsonText device(request.loginData);
    ServerPlayer* const player = client.Server.Accounts.FindByCode(device["RCode"].Text());
    if (!player)
        throw Refusal{ErrorCode::ERROR_ACCOUNT_NOT_EXIST};
    // From here on the client has a player, which the handlers that take a ServerPlayer need.
    client.LogIn(*player);
    player->Account.LastLoginDate(static_cast<int>(client.Server.UtcSeconds()));
    player->Account.Language(device["language"].Text());
    player->Account.BundleVersion(device["bundleVersion"].Text());
    return {request.requestID, ErrorCode::SUCCEED};
}

NetGetPlayerInfoAck Serve(ServerPlayer& player, const NetGetPlayerInfo&)
{
    // Has to happen before the return, because the records of an answer are filled in after the
    // function has run.
    player.ForgetUpdates();
    return {player.ID(), {}};
}
