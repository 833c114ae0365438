// Tutorial progress and the state of the rate-game prompt.
#pragma once

#include "coreobjects/records/player/account.h"
#include "net/protocol/messages/records_answer.h"
#include "net/protocol/net_event_id.h"

namespace WLClient {

struct NetSetTutorialSteps
{
    static constexpr auto Op = WLNetEventID::EVTID_SET_TUTORIAL_STEPS;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SET_TUTORIAL_STEPS_ACK>;

    CoreObjects::ETutorialStepsType eType;
    std::int32_t TutorialSteps = -1;        // The step reached; -1: not reported.
    std::int32_t TutorialSpecialSteps = -1; // All the special steps done, one bit each; -1: not reported.
};
using NetSetTutorialStepsAck = NetSetTutorialSteps::Answer;

struct NetSetRateGame
{
    static constexpr auto Op = WLNetEventID::EVTID_SET_RATE_GAME;
    using Answer = RecordsAnswer<WLNetEventID::EVTID_SET_RATE_GAME_ACK>;

    std::string RateGameData; // As Account::RateGame.
};
using NetSetRateGameAck = NetSetRateGame::Answer;

} // namespace WLClient
