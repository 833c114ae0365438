// Account transfer to another device, binding to a platform account, and other players' online status.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/records/player/account.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/scrambled_text.h"

#include <map>

namespace WLClient {

// Requests a short code by which another device takes over the account.
struct NetApplyAccountTransfer
{
    static constexpr auto Op = WLNetEventID::EVTID_APPLY_ACCOUNT_TRANSFER;
    using Answer = struct NetApplyAccountTransferAck;

    ScrambledText accountID; // Its serial as a decimal number.
    ScrambledText rcode;
    ScrambledText deviceModel;
};
struct NetApplyAccountTransferAck
{
    static constexpr auto Op = WLNetEventID::EVTID_APPLY_ACCOUNT_TRANSFER_ACK;

    ErrorCode errorCode;
    std::uint32_t ttl; // The code's lifetime in seconds.
    ScrambledText transferCode;
};

// Redeems such a code on the other device.
struct NetBindAccountTransferCode
{
    static constexpr auto Op = WLNetEventID::EVTID_BIND_ACCOUNT;
    using Answer = struct NetBindAccountTransferCodeAck;

    std::string transcode;
    PlatformType platform;
    std::string deviceID;
    SocialIDType socialType;
    std::string socialID;
};
struct NetBindAccountTransferCodeAck
{
    static constexpr auto Op = WLNetEventID::EVTID_BIND_ACCOUNT_ACK;

    ErrorCode errorCode;
    ScrambledText AccountData; // The account's serial as a decimal number…
    ScrambledText RCodeData;   // …and the code that logs it in.
};

// Links the account to the player's platform account.
struct NetBindSocialId
{
    static constexpr auto Op = WLNetEventID::EVTID_BIND_SOCIALID;
    using Answer = struct NetBindSocialIdAck;

    std::string rcode;
    std::string deviceID;
    SocialIDType socialType;
    std::string socialID;
    std::string jsondata; // {"name": the player's name there}
};
struct NetBindSocialIdAck
{
    static constexpr auto Op = WLNetEventID::EVTID_BIND_SOCIALID_ACK;

    ErrorCode errorCode;
    std::string jsondata; // Opaque to the client.
    MultiCoreObjectSync records;
};

struct KSAccountInfo
{
    CoreObjects::EAccountStatus Status;
    std::int32_t UnfinishedGame; // The match that the player is in; 0: none.
};

struct NetGetAccountStatus
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ACCOUNT_STATUS;
    using Answer = struct NetGetAccountStatusAck;

    std::vector<std::int64_t> accIDs;
};
struct NetGetAccountStatusAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_ACCOUNT_STATUS_ACK;

    ErrorCode errorCode;
    std::map<std::int64_t, KSAccountInfo> accID2Info; // Unknown accounts are omitted.
};

// The protocol has these two without an answer, and nothing sends them.
struct NetSocialBind
{
    static constexpr auto Op = WLNetEventID::EVTID_SOCIAL_BIND;

    std::string data;
};
struct NetSocialUnbind
{
    static constexpr auto Op = WLNetEventID::EVTID_SOCIAL_UNBIND;

    std::string data;
};

} // namespace WLClient
