// Server messages to bots, which play in place of a player.
#pragma once

#include "net/client/session.h"
#include "net/protocol/messages/agents.h"

// The bot's orders.
struct WLAIBot
{
    static WLAIBot& Instance() { return WLClient::Session::Current().Get<WLAIBot>(); }

    bool aibotSrvAcked = false; // The bot server has answered.
    std::string rcode;          // The code to log in with: never log it.
    WLClient::MatchType requestedMatchType = WLClient::MatchType::NormalGame;
    std::int32_t minAILevel = 0;
    std::int32_t maxAILevel = 20;
    std::string deckStrategy;
};

namespace AIBotServiceAgent {

void Receive(NetAIBotCheckInAck&& answer);
void Receive(NetAIBotMatchNow&& order);

} // namespace AIBotServiceAgent

namespace MatchValidateServiceAgent {

// The game client validates no matches.
inline void Receive(NetMatchValidatorRequest&&) {}

} // namespace MatchValidateServiceAgent
