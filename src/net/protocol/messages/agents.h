// Messages to bots, which fill up matches, and to validators, which check finished ones.
#pragma once

#include "net/protocol/messages/matches.h"
#include "net/protocol/messages/player_data.h"
#include "net/protocol/turn_lists.h"

namespace AIBotServiceAgent {

struct NetAIBotCheckIn
{
    static constexpr auto Op = WLNetEventID::EVTID_AIBOT_CHECKIN;
    using Answer = struct NetAIBotCheckInAck;

    std::int32_t virtualPlayerId;
};
struct NetAIBotCheckInAck
{
    static constexpr auto Op = WLNetEventID::EVTID_AIBOT_CHECKIN_ACK;

    WLClient::ErrorCode errorCode;
    std::string loginRcode; // The bot's credential: never log it.
};

// The match that the bot is to play.
struct NetAIBotMatchNow
{
    static constexpr auto Op = WLNetEventID::EVTID_AIBOT_MATCH_NOW;

    WLClient::MatchType matchType;
    std::int32_t minAILevelHint;
    std::int32_t maxAILevelHint;
    std::string deckStrategy;
};

} // namespace AIBotServiceAgent

namespace MatchValidateServiceAgent {

struct ActionPack
{
    std::vector<KSLSActionList> Value; // The turns.

    static ActionPack Unpack(MessageReader& reader) { return {KSMultiLSActionList::UnpackTurnData(reader)}; }
    void Pack(MessageWriter& writer) const { KSMultiLSActionList::PackTurnData(writer, Value); }
};

// Everything about a match that is to be checked.
struct NetMatchValidatorRequest
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_VALIDATOR_REQUEST;

    std::int32_t MatchID;
    WLClient::MatchType MatchType;
    std::int32_t RandomSeed;
    std::int32_t PlayerCount;
    WLNetPlayerDataPack PlayerData;
    ActionPack TurnData;
};
struct NetMatchValidatorRequestAck
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_VALIDATOR_REQUEST_ACK;

    std::int32_t matchID;
    bool accepted;
};

// An invalid action.
struct MatchValidatorResult
{
    KSLSAction::InvSig Sig;
    std::int32_t PlayerID;
    std::int32_t DetectedTurn;
};
struct NetMatchValidatorResult
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_VALIDATOR_RESULT;

    std::int32_t matchID;
    std::vector<MatchValidatorResult> results;
};

struct NetMatchValidatorWaiting
{
    static constexpr auto Op = WLNetEventID::EVTID_MATCH_VALIDATOR_WAITING;
};

} // namespace MatchValidateServiceAgent
