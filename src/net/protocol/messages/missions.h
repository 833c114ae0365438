// Missions, from accepting to the reward.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/records/battle/battles.h"
#include "coreobjects/records/missions.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"

#include <map>

namespace WLClient {

// Renews the assigned missions.
struct NetMissionRefresh
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_REFRESH;
    using Answer = struct NetMissionRefreshAck;
};
struct NetMissionRefreshAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_REFRESH_ACK;

    ErrorCode errorCode;
    std::vector<CoreObjects::EMissionType> updates; // The types that have new missions.
    MultiCoreObjectSync records;
};

// Starts a mission: an alien, a campaign stage, a battle on the map.
struct NetMissionAccept
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_ACCEPT;
    using Answer = struct NetMissionAcceptAck;

    double latitude;
    double longitude;
    std::uint64_t cellID; // 0 and no place: the mission isn't bound to one.
    std::string placeID;
    CoreID CID;
};
struct NetMissionAcceptAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_ACCEPT_ACK;

    ErrorCode errorCode;
    CoreID CID;
};

// Reports how a mission's battle or capture has ended.
struct NetMissionResolve
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_RESOLVE;
    using Answer = struct NetMissionResolveAck;

    std::string placeID;
    CoreID CID;
    CoreObjects::EBattleResult result;
    std::map<CoreObjects::EMissionCustomKey, std::int32_t> custom;
};
struct NetMissionResolveAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_RESOLVE_ACK;

    ErrorCode errorCode;
    CoreID CID;
    MultiCoreObjectSync records;
};

// Collects an assigned mission's reward.
struct NetMissionReceive
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_RECEIVE;
    using Answer = struct NetMissionReceiveAck;

    CoreID CID;
};
struct NetMissionReceiveAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_RECEIVE_ACK;

    ErrorCode errorCode;
    CoreID CID;
    MultiCoreObjectSync records;
};

// Swaps an assigned mission for another.
struct NetMissionReplace
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_REPLACE;
    using Answer = struct NetMissionReplaceAck;

    CoreID CID;
};
struct NetMissionReplaceAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_REPLACE_ACK;

    ErrorCode errorCode;
    CoreID CID;
    MultiCoreObjectSync records;
};

// Lets the player do a place's bounty or permanent mission again.
struct NetMissionReset
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_RESET;
    using Answer = struct NetMissionResetAck;

    std::string placeID;
    CoreID CID;
};
struct NetMissionResetAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MISSION_RESET_ACK;

    ErrorCode errorCode;
    std::string placeID;
    CoreID CID;
    MultiCoreObjectSync records;
};

} // namespace WLClient
