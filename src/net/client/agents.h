// A program that plays in place of a player: what the servers have told it.
#pragma once

#include "net/client/session.h"
#include "net/protocol/messages/agents.h"

// The bot's orders.
struct WLAIBot
{
    static WLAIBot& Instance() { return WLClient::Session::Current().Get<WLAIBot>(); }

    bool aibotSrvAcked = false; // The bots' server has spoken.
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

// A player's program checks no matches.
inline void Receive(NetMatchValidatorRequest&&) {}

} // namespace MatchValidateServiceAgent
