// Matchmaking and match invitations.
#pragma once

#include "coreobjects/records/player/account.h"
#include "coreobjects/records/player/matches.h"
#include "net/protocol/messages/login.h"
#include "net/protocol/messages/server_info.h"

namespace WLClient {

enum class MatchType
{
    Unknown = -1,
    NormalGame = 1,
    FixedCardLevelGame = 2,
    MaxCardLevelGame = 3,
    NormalGame2v2 = 4,
    FixedCardLevelGame2v2 = 5,
    MaxCardLevelGame2v2 = 6,
    ProtectedNormalGame = 7,
    LeagueGame = 8,
    NonMatchGame = 9
};

struct NetMatchRequest
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_REQUEST;
    using Answer = NetUniversalRequestAck;

    std::int32_t abVersion;
    MatchType type;
    RequestID requestID = RequestID::MatchRequest;
};

// An opponent is found, and the match waits on this server.
struct NetMatchedAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GAME_SERVER_INFO;

    WLNetGameServerInfo info;
};

struct NetCancelMatch
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_CANCEL;
};

// Asks for the server of a match in progress.
struct NetQueryUnfinishedGame
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_UNFINISHED_GAME;
    using Answer = struct NetQueryUnfinishedGameAck;

    std::int64_t matchID; // 0: the player's own match.
    std::int32_t abVersion;
};
struct NetQueryUnfinishedGameAck
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_UNFINISHED_GAME_ACK;

    std::string Host;
    std::int32_t Port;
    std::int64_t MatchID;
    std::string Token;
    ErrorCode errorCode; // ERROR_DATA_NOT_FOUND: there is no such match.
};

struct NetMatchInvite
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE;
    using Answer = struct NetMatchInviteAck;

    std::int32_t abVersion;
    CoreObjects::EGameType gameType;
    std::int64_t tarID; // The player who is invited.
};
struct NetMatchInviteAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE_ACK;

    ErrorCode errorCode;
    CoreObjects::EGameType gameType;
    std::int64_t tarID;
    std::string playerName;
    CoreObjects::EAccountStatus status;
};

// The inviting player withdraws. The answers from here on also reach the other player.
struct NetMatchInviteCancel
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE_CANCEL;
    using Answer = struct NetMatchInviteCancelAck;
};
struct NetMatchInviteCancelAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE_CANCEL_ACK;

    ErrorCode errorCode;
};

// The invited player accepts.
struct NetMatchInvited
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITED;
    using Answer = struct NetMatchInvitedAck;

    std::int32_t abVersion;
};
struct NetMatchInvitedAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITED_ACK;

    ErrorCode errorCode;
    CoreObjects::EGameType gameType;
};

// The invited player refuses.
struct NetMatchInvitedCancel
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITED_CANCEL;
    using Answer = struct NetMatchInvitedCancelAck;
};
struct NetMatchInvitedCancelAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITED_CANCEL_ACK;

    ErrorCode errorCode;
};

// Asks for an invitation that is still open. The answer also announces a new one.
struct NetMatchInviteNotify
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE_NOTIFY;
    using Answer = struct NetMatchInviteNotifyAck;
};
struct NetMatchInviteNotifyAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE_NOTIFY_ACK;

    ErrorCode errorCode;
    CoreObjects::EGameType gameType;
    std::int64_t accID; // The player who invites.
    std::string playerName;
    CoreObjects::EAccountStatus status;
    std::int32_t race;
    std::vector<std::int32_t> cards;
};

// Both have agreed, but one no longer waits for the match.
struct NetMatchInviteWaitMatchedCancel
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE_WAIT_MATCHED_CANCEL;
};
struct NetMatchInviteWaitMatchedCancelAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_INVITE_WAIT_MATCHED_CANCEL_ACK;

    ErrorCode errorCode;
};

} // namespace WLClient
