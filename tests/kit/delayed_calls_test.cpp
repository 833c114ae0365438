#include "engine/core/world.h"
#include "kit/delayed_calls.h"

#include <gtest/gtest.h>

using namespace Kestova::Utility;

namespace {

class DelayedCallsTest : public testing::Test
{
protected:
    void Frame(double seconds = 0.1)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
};

} // namespace

TEST_F(DelayedCallsTest, CountFrames)
{
    const std::pair<float, int> cases[] = {{2, 3}, {2.9f, 3}, {0, 1}, {-1, 1}};
    for (const auto& [frames, expected] : cases) {
        int passed = 0, called = 0;
        WaitFramesCaller::Begin(frames, [&] { called = passed; });
        for (passed = 1; passed < 6; ++passed)
            Frame();
        EXPECT_EQ(called, expected) << frames;
    }
    EXPECT_TRUE(m_World.Root().Find("_delayCall")->Components().empty());
}

TEST_F(DelayedCallsTest, CountSecondsAndCallOnce)
{
    int calls = 0;
    Invoker::Begin(0, [&] { ++calls; });
    EXPECT_EQ(calls, 1);
    Time::Scale(0); // Unscaled time keeps running.
    Invoker::Begin(0.15f, [&] { ++calls; });
    Frame();
    EXPECT_EQ(calls, 1);
    Frame();
    Frame();
    EXPECT_EQ(calls, 2);
}

TEST_F(DelayedCallsTest, ARealTimeWaitCanBeUsedAgain)
{
    KSWaitForSecondsRealtime wait(3);
    m_Clock.Advance(3);
    EXPECT_FALSE(wait.KeepWaiting());
    wait.Reset();
    m_Clock.Advance(2.9);
    EXPECT_TRUE(wait.KeepWaiting());
}
