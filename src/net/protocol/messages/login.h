// Login messages of the login server and the lobby server.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"

#include <array>

namespace WLClient {

constexpr std::uint16_t PROTOCOL_VERSION = 1223;

// The provider of the player's platform account.
enum class SocialIDType
{
    None = 0,
    GooglePlayService = 1,
    GameCenter = 2,
    MaxSocialIDType = 3
};

enum class PlatformType
{
    NONE = -1,
    ANDROID = 0,
    IOS = 1,
    EDITOR = 2,
    OTHER = 3
};

// The requests that share one answer message.
enum class RequestID
{
    GetGameRecord = 0,
    MatchRequest = 1,
    Login = 2,
    MatchRequestAI = 3,
    LoginAI = 4
};

struct NetCheckVersion
{
    static constexpr auto Op = WLNetEventID::EVTID_CHECK_VERSION;
    using Answer = struct NetCheckVersionAck;

    std::uint16_t version = PROTOCOL_VERSION;
    std::string sharedVersion = {}; // Older games leave it empty.
};
struct NetCheckVersionAck
{
    static constexpr auto Op = WLNetEventID::EVTID_CHECK_VERSION_ACK;

    ErrorCode errorCode;
    std::uint32_t serviceAvailableTime; // When maintenance ends.
};

// Requests the code that identifies this device to the server.
struct NetGetRCode
{
    static constexpr auto Op = WLNetEventID::EVTID_GETRCODE;
    using Answer = struct NetGetRCodeAck;

    std::string deviceID;
    std::string publicIP;
    SocialIDType socialType;
    std::string socialID;
};
struct NetGetRCodeAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GETRCODE_ACK;

    std::string rcode;
    ErrorCode errorCode;
    std::uint32_t serviceAvailableTime;
};

// Looks up the account that is linked to a platform account.
struct NetGetSocialInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_SOCIALID_INFO;
    using Answer = struct NetGetSocialInfoAck;

    std::uint16_t version = PROTOCOL_VERSION;
    SocialIDType socialType;
    std::string socialID;
};
struct NetGetSocialInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_SOCIALID_INFO_ACK;

    ErrorCode errorCode;
    std::uint32_t serviceAvailableTime;
    std::int64_t accid;
    std::int32_t acclv;
    std::string name;
};

struct NetMemberLogin
{
    static constexpr auto Op = WLNetEventID::EVTID_MEMBERLOGIN;
    using Answer = struct NetMemberLoginAck;

    std::uint16_t version = PROTOCOL_VERSION;
    std::string loginData; // JSON: the device, its code and its location.
    std::array<std::string, 2> unused = {};
};
struct NetMemberLoginAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MEMBERLOGIN_ACK;

    ErrorCode errorCode;
    std::string lobbyaddr;
    std::uint16_t lobbyport;
    std::uint32_t serviceAvailableTime;
};

struct NetLogin
{
    static constexpr auto Op = WLNetEventID::EVTID_LOGIN;
    using Answer = struct NetUniversalRequestAck;

    RequestID requestID = RequestID::Login;
    std::int32_t dataVersion;
    std::string loginData; // JSON, as above, with more about the device.
    std::array<std::string, 8> unused = {};
};

struct NetUniversalRequestAck
{
    static constexpr auto Op = WLNetEventID::EVTID_UNIVERSAL_REQUEST_ACK;

    RequestID requestID;
    ErrorCode errorCode;
};

struct NetGetPlayerInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_PLAYER_INFO;
    using Answer = struct NetGetPlayerInfoAck;
};
struct NetGetPlayerInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_PLAYER_INFO_ACK;

    std::int64_t AccId;
    MultiCoreObjectSync records; // Everything that the player has.
};

struct NetGetPlayerUpdateInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ACCOUNT_DATA;
    using Answer = struct NetGetPlayerUpdateInfoAck;

    std::int64_t accID;
};
struct NetGetPlayerUpdateInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ACCOUNT_DATA_ACK;

    ErrorCode response; // Ignored: the request succeeds whatever its value.
    MultiCoreObjectSync records;
};

struct NetGetServerTimestamp
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_SERVER_TIMESTAMP;
    using Answer = struct NetGetServerTimestampAck;
};
struct NetGetServerTimestampAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_SERVER_TIMESTAMP_ACK;

    std::int64_t timestamp; // Epoch seconds.
};

} // namespace WLClient
