// Player-created leagues.
#pragma once

#include "coreobjects/records/player/views.h"
#include "net/protocol/error_code.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/view_of.h"

namespace WLClient {

struct NetLeagueCreate
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_CREATE;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_LEAGUE_CREATE_ACK>;

    std::string title;
    std::string desc;
    std::string groupNames;     // A JSON array of strings.
    // A delay and not a point in time: 3600 starts the league in an hour, whatever the device's
    // clock says.
    std::uint32_t startTime;    // Seconds until the league begins.
    std::uint32_t durationType; // These two are indexes into lists of choices.
    std::uint32_t scaleType;
    std::string password; // Empty: anyone may join.
};
using NetLeagueCreateAck = NetLeagueCreate::Answer;

// By a part of the title or by the id. Without either the server recommends some.
using KSLeagueView = ViewOf<CoreObjects::LeagueView>;
struct NetLeagueQuery
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_QUERY;
    using Answer = struct NetLeagueQueryAck;

    std::string keyword;
    // Has no default value, so set it in a search by keyword too; otherwise it may hold anything.
    std::int32_t leagueID;
};
struct NetLeagueQueryAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_QUERY_ACK;

    std::vector<KSLeagueView> leagueViews;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

using KSLeaguePlayerView = ViewOf<CoreObjects::LeaguePlayerView>;
// Fetches one page of a league's players. The answer has no total, unlike that for friends, so
// only the size of the returned list can hint that the end is reached.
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
    MultiCoreObjectSync records;
};

struct NetLeagueJoin
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_JOIN;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_LEAGUE_JOIN_ACK>;

    std::int64_t leagueID;
    std::uint32_t grpIdx;
    // Leave it empty for a league without a password, as in NetLeagueCreate.
    std::string password;
};
using NetLeagueJoinAck = NetLeagueJoin::Answer;

struct NetLeagueGetReward
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_GET_REWARD;
    using Answer = struct NetLeagueGetRewardAck;

    bool redeem; // Otherwise the server only reports the pending reward.
};
// Answers both the mere look and the redeeming, without saying which it was. The caller must
// remember redeem, or it would present a pending prize as one already paid out.
struct NetLeagueGetRewardAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_GET_REWARD_ACK;

    std::int32_t rank;
    std::int32_t prize;
    std::int32_t grpPrize;
    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

// Names no league, so the server has to find it from the player. Title and scale can't be changed
// this way.
struct NetLeagueEditInfo
{
    static constexpr auto Op = WLNetEventID::EVTID_LEAGUE_EDIT_INFO;
    using Answer = struct NetLeagueEditInfoAck;

    // Which fields changed. The others are sent empty.
    enum Changes : std::uint8_t
    {
        // Each value is a single bit, so that they combine: a new description and a new password
        // give 0x01 | 0x10 = 0x11. The next free bit is 0x20, and the byte has room for three
        // more.
        Description = 0x01,
        GroupNames = 0x02,
        PreparingTime = 0x04,
        Duration = 0x08,
        // Needed because an empty password has a meaning of its own. With this bit set it opens
        // the league to anyone; without the bit the old password stays.
        Password = 0x10
    };

    std::uint8_t flags; // A bit mask of Changes.
    std::string desc;
    std::string groupNames;
    std::uint32_t preparingSecs;
    // An index into the list of choices, as in NetLeagueCreate, not a number of seconds like the
    // field above.
    std::uint32_t durationType;
    std::string password;
};
// Doesn't send the new values back, so after a success the client has to use those it sent or
// query the league again.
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
