// How far the player has come in learning the game, and whether he was asked to rate it.
#pragma once

#include "coreobjects/multi_core_object_sync.h"
#include "coreobjects/records/account.h"
#include "net/protocol/error_code.h"
#include "net/protocol/net_event_id.h"

namespace WLClient {

struct NetSetTutorialSteps
{
    static constexpr auto Op = WLNetEventID::EVTID_SET_TUTORIAL_STEPS;
    using Answer = struct NetSetTutorialStepsAck;

    CoreObjects::ETutorialStepsType eType;
    std::int32_t TutorialSteps = -1;        // The step reached; -1: not reported.
    std::int32_t TutorialSpecialSteps = -1; // All the special steps done, one bit each; -1: not reported.
};
struct NetSetTutorialStepsAck
{
    static constexpr auto Op = WLNetEventID::EVTID_SET_TUTORIAL_STEPS_ACK;

    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

struct NetSetRateGame
{
    static constexpr auto Op = WLNetEventID::EVTID_SET_RATE_GAME;
    using Answer = struct NetSetRateGameAck;

    std::string RateGameData; // As Account::RateGame.
};
struct NetSetRateGameAck
{
    static constexpr auto Op = WLNetEventID::EVTID_SET_RATE_GAME_ACK;

    ErrorCode errorCode;
    MultiCoreObjectSync records;
};

} // namespace WLClient
