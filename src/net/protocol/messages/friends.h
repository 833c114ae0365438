// Friends, other players' profiles, and in-game messages.
#pragma once

#include "coreobjects/records/player/views.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"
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
// Each query names one filter, so a list of all friends takes a query for each value. Answer names
// a struct that is defined only below; writing "struct" there declares it.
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

    // The size of the whole list, since the query asks for one page. Don't take the size of
    // friends for it.
    std::int32_t totalCount;
    std::vector<KSFriendListView> friends;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

// How many friends the player has made since then.
struct NetQueryFriendshipStatus
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_FRIENDSHIP_REQUEST;
    using Answer = struct NetQueryFriendshipStatusAck;

    // Unsigned 32-bit seconds last until 2106; passing through a signed 32-bit variable would cut
    // that to 2038.
    std::uint32_t epochSeconds;
};
struct NetQueryFriendshipStatusAck
{
    static constexpr auto Op = WLNetEventID::EVTID_QUERY_FRIENDSHIP_REQUEST_ACK;

    ErrorCode errorCode;
    // These counters follow the values of FriendsQueryFilter, Manual to WeChat. A new filter value
    // needs a counter here as well.
    std::int32_t newlyManuallyAddedFriendCnt;
    std::int32_t newlyFacebookFriendCnt;
    std::int32_t newlyLINEFriendCnt;
    std::int32_t newlyWeChatFriendCnt;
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
    MultiCoreObjectSync records;
};

enum class EInGameMsgType
{
    System = 0,
    Message = 1,
    Donate = 2,
    AllowJoin = 3,
    GuildMatch = 4
};
// No request in this header names this as its Answer, so a receiver can't count on having asked
// for it.
struct NetInGameMsgAck
{
    static constexpr auto Op = WLNetEventID::EVTID_IN_GAME_MSG_ACK;

    EInGameMsgType type;
    std::string msg; // A JSON object.
};

} // namespace WLClient
