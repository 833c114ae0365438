// Leagues that players make for each other.
#pragma once

#include "coreobjects/records/views.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/view_of.h"

namespace WLClient {

struct NetLeagueCreate
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_CREATE;
    using Answer = struct NetLeagueCreateAck;

    std::string title;
    std::string desc;
    std::string groupNames;     // A JSON array of texts.
    std::uint32_t startTime;    // Seconds until the league begins.
    std::uint32_t durationType; // These two are the number of a choice.
    std::uint32_t scaleType;
    std::string password; // Empty: anyone may join.
};
struct NetLeagueCreateAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_CREATE_ACK;

    ErrorCode errorCode;
    MultiCoreObjectSync updates;
};

// By a part of the title or by the id. Without either the server recommends some.
using KSLeagueView = ViewOf<CoreObjects::LeagueView>;
struct NetLeagueQuery
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_QUERY;
    using Answer = struct NetLeagueQueryAck;

    std::string keyword;
    std::int32_t leagueID;
};
struct NetLeagueQueryAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_QUERY_ACK;

    std::vector<KSLeagueView> leagueViews;
    ErrorCode errorCode;
    MultiCoreObjectSync updates;
};

using KSLeaguePlayerView = ViewOf<CoreObjects::LeaguePlayerView>;
struct NetLeaguePlayerQuery
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_PLAYER_QUERY;
    using Answer = struct NetLeaguePlayerQueryAck;

    std::int64_t leagueID;
    std::uint32_t offset;
    std::uint32_t count;
};
struct NetLeaguePlayerQueryAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_PLAYER_QUERY_ACK;

    std::vector<KSLeaguePlayerView> leaguePlayerViews;
    ErrorCode errorCode;
    MultiCoreObjectSync updates;
};

struct NetLeagueJoin
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_JOIN;
    using Answer = struct NetLeagueJoinAck;

    std::int64_t leagueID;
    std::uint32_t grpIdx;
    std::string password;
};
struct NetLeagueJoinAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_JOIN_ACK;

    ErrorCode errorCode;
    MultiCoreObjectSync updates;
};

struct NetLeagueGetReward
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_GET_REWARD;
    using Answer = struct NetLeagueGetRewardAck;

    bool redeem; // Otherwise the server only tells what waits.
};
struct NetLeagueGetRewardAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_GET_REWARD_ACK;

    std::int32_t rank;
    std::int32_t prize;
    std::int32_t grpPrize;
    ErrorCode errorCode;
    MultiCoreObjectSync updates;
};

// Which fields of an edited league are new. The others are sent empty.
enum LeagueEdit : std::uint8_t
{
    LEAGUE_EDIT_DESC = 0x01,
    LEAGUE_EDIT_GROUP_NAMES = 0x02,
    LEAGUE_EDIT_PREPARING_SECS = 0x04,
    LEAGUE_EDIT_DURATION_TYPE = 0x08,
    LEAGUE_EDIT_PASSWORD = 0x10
};
struct NetLeagueEditInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_EDIT_INFO;
    using Answer = struct NetLeagueEditInfoAck;

    std::uint8_t flags;
    std::string desc;
    std::string groupNames;
    std::uint32_t preparingSecs;
    std::uint32_t durationType;
    std::string password;
};
struct NetLeagueEditInfoAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_EDIT_INFO_ACK;

    ErrorCode errorCode;
};

struct NetLeagueQueryPrizeDetail
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_QUERY_PRIZE_DETAIL;
    using Answer = struct NetLeagueQueryPrizeDetailAck;

    std::int64_t leagueID;
};
struct NetLeagueQueryPrizeDetailAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_QUERY_PRIZE_DETAIL_ACK;

    std::int32_t participantsCnt;
    std::int32_t totalPrize;
    std::int32_t grpPrize;
    std::string detailJSON;
    ErrorCode errorCode;
};

} // namespace WLClient
