// Friends, mail, the profiles of other players, and messages that the server shows by itself.
#pragma once

#include "coreobjects/records/views.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/optional_list.h"
#include "net/protocol/view_of.h"

namespace WLClient {

using KSFriendListView = ViewOf<CoreObjects::FriendListView>;
using KSPlayerView = ViewOf<CoreObjects::PlayerView>;

// How players have become friends.
enum class FriendsQueryFilter
{
    Manual = 0,
    Facebook = 1,
    LINE = 2,
    WeChat = 3
};
struct NetQueryFriends
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_FRIENDS;
    using Answer = struct NetQueryFriendsAck;

    FriendsQueryFilter filter;
    std::uint32_t offset;
    std::uint32_t count;
};
struct NetQueryFriendsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_FRIENDS_ACK;

    std::int32_t totalCount;
    std::vector<KSFriendListView> friends;
    ErrorCode errorCode;
    MultiCoreObjectSync updates;
};

// How many friends the player has made since then.
struct NetQueryFriendshipStatus
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_FRIENDSHIP_REQUEST;
    using Answer = struct NetQueryFriendshipStatusAck;

    std::uint32_t epochSeconds;
};
struct NetQueryFriendshipStatusAck
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_FRIENDSHIP_REQUEST_ACK;

    ErrorCode errorCode;
    std::int32_t newlyManuallyAddedFriendCnt;
    std::int32_t newlyFacebookFriendCnt;
    std::int32_t newlyLINEFriendCnt;
    std::int32_t newlyWeChatFriendCnt;
};

struct NetMailCount
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILCOUNT;
    using Answer = struct NetMailCountAck;

    std::int64_t account;
};
struct NetMailCountAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILCOUNT_ACK;

    ErrorCode errorCode;
    std::int64_t accID;
    std::uint16_t newCount;
    std::uint16_t totalCount;
};

enum class EMailType
{
    EMT_UNKNOWN = 0,
    EMT_TOURNAMENT = 1,
    EMT_DAILY_REWARD = 2,
    EMT_ACTIVITY = 3,
    EMT_GMTOOL = 4,
    EMT_GACHA_DELIVERY = 5,
    EMT_RAID_REWARD = 6,
    EMT_REDEEM_CODE = 7,
    EMT_INVITE_CODE_ENTERED = 8,
    EMT_INVITE_CODE_SATISFIED = 9,
    EMT_NOTICE = 12,
    EMT_ANNOUNCE = 13,
    EMT_LOGIN_REWARD = 14,
    EMT_NEWBIE_LOGIN_REWARD = 15,
    EMT_DEVICE_REWARD = 16,
    EMT_MAX = 17
};

// What comes with a mail.
struct KSMailAttachment
{
    struct MailAttachment
    {
        CoreID CID;
        std::int32_t Number;
    };
    OptionalList<MailAttachment> Attachment;
};

struct KSMailContent
{
    struct MailContent
    {
        std::uint64_t MailID; // Microseconds since 1970 when it was sent, which tell mails apart.
        std::uint32_t Timestamp;
        std::string Title;
        std::string Message;
        KSMailAttachment Attachments;
        EMailType Type;
    };
    OptionalList<MailContent> Contents;
};

struct NetMailList
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILLIST;
    using Answer = struct NetMailListAck;

    std::int64_t account;
    std::uint16_t offset;
    std::uint16_t count;
    bool ascending;
};
struct NetMailListAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MAILLIST_ACK;

    ErrorCode errorCode;
    std::int64_t accID;
    KSMailContent mailContents;
};

// Takes what comes with a mail.
struct NetMailReceive
{
    static constexpr auto Op = WLNetEventID::EVTID_RECEIVEMAIL;
    using Answer = struct NetMailReceiveAck;

    std::int64_t account;
    std::uint64_t mailID;
};
struct NetMailReceiveAck
{
    static constexpr auto Op = WLNetEventID::EVTID_RECEIVEMAIL_ACK;

    ErrorCode errorCode;
    std::int64_t accID;
    KSMailAttachment attachments;
    MultiCoreObjectSync updates;
};

struct NetGetPlayerDetail
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_PLAYER_DETAIL;
    using Answer = struct NetGetPlayerDetailAck;

    std::int64_t accID;
};
struct NetGetPlayerDetailAck
{
    static constexpr auto Op = WLNetEventID::EVTID_GET_PLAYER_DETAIL_ACK;

    ErrorCode errorCode;
    KSPlayerView playerDetail;
    MultiCoreObjectSync updates;
};

enum class EInGameMsgType
{
    System = 0,
    Message = 1,
    Donate = 2,
    AllowJoin = 3,
    GuildMatch = 4
};
struct NetInGameMsgAck
{
    static constexpr auto Op = WLNetEventID::EVTID_IN_GAME_MSG_ACK;

    EInGameMsgType type;
    std::string msg; // A JSON object.
};

} // namespace WLClient
