// Battles against another player's deck, played by the AI. They are reported to the server before and after.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/records/battle/battles.h"
#include "coreobjects/records/player/views.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"
#include "net/protocol/view_of.h"

namespace WLClient {

// Asks for the opponent's deck.
struct NetPVPPreBattle
{
    static constexpr auto Op = WLNetEventID::EVTID_PVP_PRE_BATTLE;
    using Answer = struct NetPVPPreBattleAck;

    std::int64_t opponentAccID;
};
struct NetPVPPreBattleAck
{
    static constexpr auto Op = WLNetEventID::EVTID_PVP_PRE_BATTLE_ACK;

    ErrorCode errorCode;
    CoreID opponentCardDeck;
    MultiCoreObjectSync records;
};

// The battle begins.
struct NetPVPRequest
{
    static constexpr auto Op = WLNetEventID::EVTID_PVP_REQUEST;
    using Answer = struct NetPVPRequestAck;

    std::int64_t opponentAccID;
};
struct NetPVPRequestAck
{
    static constexpr auto Op = WLNetEventID::EVTID_PVP_REQUEST_ACK;

    ErrorCode errorCode;
    ViewOf<CoreObjects::PVPPlayerView> pvpPlayerDetail;
    MultiCoreObjectSync records;
};

struct NetPVPResult
{
    static constexpr auto Op = WLNetEventID::EVTID_PVP_RESULT;
    using Answer = struct NetPVPResultAck;

    CoreObjects::EBattleResult result;
    std::int64_t opponentAccID;
};
struct NetPVPResultAck
{
    static constexpr auto Op = WLNetEventID::EVTID_PVP_RESULT_ACK;

    // The records don't tell: the player's own deck may have been challenged meanwhile.
    struct Trophies
    {
        std::int32_t Change;

        static Trophies Unpack(MessageReader& reader) { return {reader.Left() > 0 ? reader.Int32() : 0}; }
        void Pack(MessageWriter& writer) const { writer.Int32(Change); }
    };

    ErrorCode errorCode;
    MultiCoreObjectSync records;
    Trophies trophies; // An older server doesn't send it.
};

} // namespace WLClient
