// The lockstep messages between the players of a match and its battle server.
#pragma once

#include "net/protocol/battle_player_id.h"
#include "net/protocol/messages/matches.h"
#include "net/protocol/messages/player_data.h"
#include "net/protocol/turn_lists.h"

namespace WLClient {

struct NetMatchCheckIn
{
    static constexpr auto Op = WLNetEventID::EVTID_CHECKIN_PLAYER;
    using Answer = struct NetMatchCheckInAck;

    std::int64_t accountID;
    std::int64_t matchID;
    std::string token;
};
struct NetMatchCheckInAck
{
    static constexpr auto Op = WLNetEventID::EVTID_WAIT_READY;

    bool IsSuccess;
    std::int32_t MatchID;
    MatchType Type;
    WLBattlePlayerID PlayerID; // The local player's.
    std::int32_t RandomSeed;
    std::int32_t PlayerCount;
    std::vector<WLNetPlayerData> Players; // In the order of their indexes.
};

// The player is ready; the answer comes when all are.
struct NetMatchStart
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_READY;
    using Answer = struct NetMatchStartAck;
};
struct NetMatchStartAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_START;

    std::uint8_t type; // How the battle starts.
    std::int32_t watchCount;
};

// This player's actions.
struct NetSendAction
{
    static constexpr auto Op = WLNetEventID::EVTID_LSACTION;

    KSLSActionList actions;
};

// All players' actions for the next turn, or for several.
struct NetRecvAction
{
    static constexpr auto Op = WLNetEventID::EVTID_LSACTION;

    KSLSActionList actions;
};
struct NetRecvMultiAction
{
    static constexpr auto Op = WLNetEventID::EVTID_MULTI_LSACTION;

    KSMultiLSActionList actions;
};

// The players' drops, with their counts.
struct KSDropResult
{
    std::map<CoreID, std::int32_t> Drop2Num;

    // An id may occur twice: the later count wins.
    static KSDropResult Unpack(MessageReader& reader)
    {
        KSDropResult drops;
        for (std::size_t left = reader.Count(reader.Int32(), 1); left > 0; --left) {
            const CoreID id = reader.Read<CoreID>();
            drops.Drop2Num[id] = reader.Int32();
        }
        return drops;
    }
    void Pack(MessageWriter& writer) const { writer.Write(Drop2Num); }
};

struct NetMatchOverAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_OVER_ACK;

    std::int32_t iTrophyDiff;
    bool hasError;
    KSDropResult dropResult;
};

struct NetMatchPlayerConnectionStateChanged
{
    static constexpr auto Op = WLNetEventID::EVTID_BATTLE_PLAYER_CONNECTION_STATE_CHANGED;

    WLBattlePlayerID playerID;
    std::uint8_t state; // 0: the connection is lost.
};

enum class AudienceAction
{
    HomeCheer = 0, // For side 0.
    RoadCheer = 1
};

// A spectator cheers.
struct NetMatchAudienceAction
{
    static constexpr auto Op = WLNetEventID::EVTID_BATTLE_AUDIENCE_ACTION;

    AudienceAction action;
};
struct NetMatchRecvAudienceAction
{
    static constexpr auto Op = WLNetEventID::EVTID_BATTLE_AUDIENCE_ACTION;

    AudienceAction action;
};

enum class BattleProperty
{
    WatchCount = 0
};
struct NetMatchPropertyChanged
{
    static constexpr auto Op = WLNetEventID::EVTID_BATTLE_PROPERTY_CHANGED;

    BattleProperty property;
    std::int32_t value;
};

} // namespace WLClient
