#include "net/client/agents.h"

namespace AIBotServiceAgent {

void Receive(NetAIBotCheckInAck&& answer)
{
    WLAIBot& bot = WLAIBot::Instance();
    bot.aibotSrvAcked = true;
    if (answer.errorCode == WLClient::ErrorCode::SUCCEED)
        bot.rcode = std::move(answer.loginRcode);
}

void Receive(NetAIBotMatchNow&& order)
{
    WLAIBot& bot = WLAIBot::Instance();
    bot.aibotSrvAcked = true;
    bot.requestedMatchType = order.matchType;
    bot.minAILevel = order.minAILevelHint;
    bot.maxAILevel = order.maxAILevelHint;
    bot.deckStrategy = std::move(order.deckStrategy);
}

} // namespace AIBotServiceAgent
