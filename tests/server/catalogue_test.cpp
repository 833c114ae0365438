#include "net/protocol/catalogue.h"
#include "server/requests.h"

#include <gtest/gtest.h>

namespace {

template <class... Request> std::vector<int> Unserved(MessageList<Request...>)
{
    std::vector<int> unserved;
    ((RequestHandler<Request> ? void() : unserved.push_back(Request::Op)), ...);
    return unserved;
}

} // namespace

TEST(Catalogue, EveryRequestOfAClientIsServed)
{
    // Of tools that play or check matches for the server. This one does both itself.
    const std::vector<int> tools{AIBotServiceAgent::NetAIBotCheckIn::Op,
                                 MatchValidateServiceAgent::NetMatchValidatorRequestAck::Op,
                                 MatchValidateServiceAgent::NetMatchValidatorResult::Op,
                                 MatchValidateServiceAgent::NetMatchValidatorWaiting::Op};
    EXPECT_EQ(Unserved(WLClient::ClientMessages{}), tools);
}
