// Logging in: on the login server, then in the lobby. The order is CheckVersion, GetRCode unless the device has its
// code already, MemberLogin; then, connected to the lobby, Login and GetPlayerInfo.
#pragma once

#include "coreobjects/records/player/account.h"
#include "net/client/request.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/shared_version.h"

namespace WLClient {

// The player's record: null before the login and after the store is unloaded. Don't cache the pointer.
CoreObjects::Account* Account();
std::int64_t AccountSerial(); // 0 before the login.
bool IsInTutorial();

// The version of the game rules, sent with a match request so that players of different versions aren't matched.
int ABVersion();

// The player's account on the device's platform.
struct SocialAccount
{
    SocialIDType Type = SocialIDType::None;
    std::string ID; // Empty: not signed in there.
    std::string Name;
};
SocialAccount& OwnSocialAccount();

std::string& NotificationToken(); // The push token of this device; empty: none.
std::string& AttributionID();     // This installation at the attribution service; empty: none.
std::int64_t ServerTimestamp();   // Epoch seconds, as last received from the server.

inline auto CheckVersion() { return Ask(NetCheckVersion{.sharedVersion = std::string(SharedVersion)}); }
NetAsyncOperationOf<NetGetRCodeAck> GetRCode();
inline auto GetSocialInfo(SocialIDType type, const std::string& id)
{
    return Ask(NetGetSocialInfo{.socialType = type, .socialID = id});
}
NetAsyncOperationOf<NetMemberLoginAck> MemberLogin(); // Fails immediately without a code.

NetAsyncOperationOf<NetUniversalRequestAck> Login();
inline auto GetPlayerInfo() { return Ask(NetGetPlayerInfo{}); }
NetAsyncOperationOf<NetGetPlayerUpdateInfoAck> GetPlayerUpdateInfo(); // Fails immediately without an account.
NetAsyncOperationOf<NetGetServerTimestampAck> GetServerTimestamp();   // Corrects Time::UtcSeconds(), too.

// For the maintenance message: " Maintenance time ends at : 2026/01/31 12:00", in local time. Empty if the server sent
// no end time.
std::string GetServerOnlineTimeString();
std::string GetServerOnlineTimeString(std::string_view format); // With a custom format: "Back at {0}".

// The device's UTC offset, truncated to whole hours: "5", "-3".
std::string GetCurrentTimezoneOffset();

void Receive(NetCheckVersionAck&& answer);
void Receive(NetGetRCodeAck&& answer);
void Receive(NetGetSocialInfoAck&& answer);
void Receive(NetMemberLoginAck&& answer);
void Receive(NetUniversalRequestAck&& answer);
void Receive(NetGetPlayerInfoAck&& answer);
void Receive(NetGetServerTimestampAck&& answer);

} // namespace WLClient
