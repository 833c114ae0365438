#include "net/client/all_requests.h"

#include "engine/core/world.h"

#include <gtest/gtest.h>

using WLClient::ErrorCode;

TEST(Request, EndsAtOnceWithoutAConnection)
{
    const ManualClock clock;
    World world(clock);
    auto ping = WLClient::Ping();
    EXPECT_EQ(ping.error(), ErrorCode::WAITING);
    EXPECT_FALSE(ping.KeepWaiting());
    EXPECT_TRUE(ping.isLostConnection());
}
