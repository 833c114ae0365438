// Rankings of players and guilds.
#pragma once

#include "net/protocol/net_event_id.h"
#include "net/protocol/optional_list.h"

namespace WLClient {

// The values are sent to the server, so keep them when adding a board. They have gaps, from 2 to
// 100 and from 101 to 200, and don't suit as array indexes.
enum class ELeaderboardType
{
    Human = 0,
    Demon = 1,
    Illusion = 2,
    Personal = 100,
    Guild = 101,
    PersonalPrevious = 200,
    Group = 300
};

enum class ELeaderboardLocation
{
    Global = 0,
    Local = 1
};

// One page of a board.
struct KSLeaderboardInfo
{
    // One entry type serves boards of players and of guilds, and an entry doesn't say which kind
    // it belongs to.
    struct SLeaderboardInfo
    {
        std::int64_t accID;
        std::string name;
        std::int32_t level;
        std::int32_t trophy;
        std::int32_t diffRank; // Above 0: moved up.
        std::int64_t guildID;
        std::string guildName;
        std::string guildIcon;
        std::string guildIconBack;
        std::int32_t guildMemCount;
        std::int32_t guildMemMax;
    };

    std::int32_t RemainSecs; // Left in the current period.
    OptionalList<SLeaderboardInfo> Previous;
    OptionalList<SLeaderboardInfo> Current;
    std::int64_t Rank; // The player's own.
};

struct NetLeaderboardGet
{
    static constexpr auto Op = WLNetEventID::EVTID_LEADERBOARD_GET;
    using Answer = struct NetLeaderboardGetAck;

    ELeaderboardType type;
    ELeaderboardLocation location;
};
// Has no error code and repeats neither type nor location. The caller must remember which board it
// asked for, above all when several requests are under way.
struct NetLeaderboardGetAck
{
    static constexpr auto Op = WLNetEventID::EVTID_LEADERBOARD_GET_ACK;

    KSLeaderboardInfo page;
};

} // namespace WLClient
