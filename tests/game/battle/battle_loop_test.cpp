#include "battle/session/battle_loop.h"

#include "datacenters/game_config.h"
#include "tests/game/battle/battle_test.h"

namespace {

class BattleLoopTest : public BattleTest
{
protected:
    void Make(KSLSManager::Mode mode, bool followsServer)
    {
        m_Tables.emplace(KSGameConfigDataCenter::GConfig());
        m_Runner.emplace(*m_Tables, Practice({Grumm}, {Gob}).Setup, BattleRunner::Options{.Mode = mode});
        m_Loop.emplace(*m_Runner, followsServer);
    }
    void Receive(int turns)
    {
        while (turns-- > 0)
            m_Runner->Turns.RecvAction({});
    }
    int FramesIn(float seconds)
    {
        int frames = 0;
        m_Loop->Advance(seconds, [&] { ++frames; });
        return frames;
    }

    std::optional<BattleTables> m_Tables;
    std::optional<BattleRunner> m_Runner;
    std::optional<BattleLoop> m_Loop;
};

TEST_F(BattleLoopTest, TimeThatIsLeftOverCountsForTheNextFrame)
{
    Make(KSLSManager::Mode::Single, false);
    EXPECT_EQ(FramesIn(0.03125f), 0);
    EXPECT_EQ(FramesIn(0.01375f), 1);
    EXPECT_NEAR(m_Loop->Blend(), 0.44f, 0.001f);
    EXPECT_EQ(FramesIn(0.1f), 3);
    EXPECT_EQ(FramesIn(0.012f), 1);
}

TEST_F(BattleLoopTest, AMatchCatchesUpWithoutTimeAndBuffersMoreAfterEachStall)
{
    Make(KSLSManager::Mode::Multiple, true);
    Receive(1);
    EXPECT_EQ(FramesIn(1), 0) << "it starts with two turns in hand";
    Receive(4);
    EXPECT_EQ(FramesIn(0), 17);
    EXPECT_EQ(m_Runner->Turns.PendingCount(), 2);

    for (const int buffer : {4, 6, 6}) {
        FramesIn(10);
        EXPECT_TRUE(m_Loop->IsBuffering());
        Receive(buffer - 1);
        EXPECT_EQ(FramesIn(0.1f), 0);
        Receive(1);
        EXPECT_EQ(FramesIn(0.1f), 3);
    }
}

TEST_F(BattleLoopTest, TheLastTurnsOfAMatchRunThoughTheyDontFillTheBuffer)
{
    Make(KSLSManager::Mode::Multiple, true);
    Receive(1);
    m_Runner->Turns.SyncActions = false;
    EXPECT_EQ(FramesIn(0.1f), 3);
}

TEST_F(BattleLoopTest, AReplayKeepsItsPaceHoweverManyTurnsItHas)
{
    Make(KSLSManager::Mode::Multiple, false);
    Receive(50);
    EXPECT_FALSE(m_Loop->IsFarBehind());
    EXPECT_EQ(FramesIn(0.1f), 3);
}

} // namespace
