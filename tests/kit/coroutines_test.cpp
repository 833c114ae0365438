#include "engine/core/world.h"
#include "kit/coroutines.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

using namespace KESTOVA::Coroutines;

namespace {

class CoroutinesTest : public testing::Test
{
protected:
    CoroutinesTest() { m_Host.Add<CoroutineManager>(); }

    void Frame(double seconds = 0.01)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }

    static Routine Count(int& count)
    {
        for (;; ++count)
            co_await NextFrame();
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
    SceneObject& m_Host = m_World.Create("Tasks");
    SceneObject& m_Owner = m_World.Create("Owner");
    KSObjectCoroutine m_Slot{m_Owner};
};

} // namespace

TEST_F(CoroutinesTest, ARestartEndsThePreviousRun)
{
    int first = 0, second = 0;
    CoroutineManager::Start(m_Slot, Count(first));
    Frame();
    CoroutineManager::Start(m_Slot, Count(second));
    Frame();
    Frame();
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 2);
}

TEST_F(CoroutinesTest, ARoutineMayRestartAndResetItsOwnSlot)
{
    int count = 0;
    const auto restart = [](KSObjectCoroutine& slot, int& count) -> Routine {
        const std::string kept = "alive";
        co_await NextFrame();
        CoroutineManager::Start(slot, Count(count));
        EXPECT_EQ(kept, "alive");
        co_await NextFrame();
        ADD_FAILURE() << "the old run went on";
    };
    CoroutineManager::Start(m_Slot, restart(m_Slot, count));
    Frame();
    Frame();
    EXPECT_EQ(count, 1);
    EXPECT_TRUE(m_Slot);

    const auto reset = [](KSObjectCoroutine& slot) -> Routine {
        EXPECT_TRUE(slot);
        slot.Reset();
        co_await NextFrame();
        ADD_FAILURE() << "the run went on";
    };
    CoroutineManager::Start(m_Slot, reset(m_Slot));
    EXPECT_FALSE(m_Slot);
    Frame();
}

TEST_F(CoroutinesTest, ASlotKeepsItsResultUntilTheNextStart)
{
    const auto answer = []() -> Routine { co_await CoroutineState::Return(std::string("yes")); };
    CoroutineManager::Start(m_Slot, answer());
    EXPECT_EQ(m_Slot.GetResult<std::string>(), "yes");
    m_Slot.Reset();
    EXPECT_EQ(m_Slot.GetResult<std::string>(), "yes");
    int count = 0;
    CoroutineManager::Start(m_Slot, Count(count));
    EXPECT_EQ(m_Slot.GetResult<std::string>(), "");
}

TEST_F(CoroutinesTest, AnErrorFreesTheSlot)
{
    ExpectError("no luck");
    const auto fail = []() -> Routine {
        co_await NextFrame();
        throw std::runtime_error("no luck");
    };
    CoroutineManager::Start(m_Slot, fail());
    EXPECT_TRUE(m_Slot);
    Frame();
    EXPECT_FALSE(m_Slot);
}

TEST_F(CoroutinesTest, ATaskSurvivesItsOwnersDeactivationButNotItsDestruction)
{
    int slot = 0, single = 0;
    CoroutineManager::Start(m_Slot, Count(slot));
    CoroutineManager::Start(Ref<EngineObject>(m_Owner), Count(single));
    m_Owner.Active(false);
    Frame();
    EXPECT_EQ(slot, 1);
    Destroy(&m_Owner);
    Frame();
    Frame();
    EXPECT_EQ(slot, 2);
    EXPECT_EQ(single, 2);
    EXPECT_FALSE(m_Slot);
}

TEST_F(CoroutinesTest, EverythingPausesWithTheHost)
{
    int waited = 0, late = 0;
    const auto wait = [](int& done) -> Routine {
        co_await Seconds(0.015);
        ++done;
    };
    CoroutineManager::Start(m_Slot, wait(waited));
    Frame();
    m_Host.Active(false);
    KSObjectCoroutine other(m_Owner);
    CoroutineManager::Start(other, Count(late));
    Frame(0.1);
    EXPECT_EQ(late, 0);
    m_Host.Active(true);
    Frame();
    EXPECT_EQ(waited, 0); // The wait restarts.
    Frame();
    EXPECT_EQ(waited, 1);
    EXPECT_EQ(late, 1);
}
