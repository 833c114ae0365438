/*
 * Checks how routines run as tasks: nesting, waits, results, errors, stopping and pausing. Start
 * wraps a routine in a task and hands it to the world, which runs it at once up to its first wait;
 * each Frame then moves the clock and resumes what is due. The routines write letters to a shared
 * string, so its content shows how far they have come.
 */
#include "engine/core/world.h"

#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

class TasksTest : public testing::Test
{
protected:
    void Frame(double seconds = 0.01)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }
    std::shared_ptr<RoutineTask> Start(Routine routine)
    {
        const auto task = std::make_shared<RoutineTask>(std::move(routine));
        m_World.Tasks().Start(task);
        return task;
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
    std::string m_Recorded; // What the routines below did, a letter each.
};

Routine Say(std::string& trace, char letter)
{
    trace += letter;
    co_return;
}

Routine SayAfterFrame(std::string& trace, char letter)
{
    co_await NextFrame();
    trace += letter;
}

RoutineOf<int> Answer()
{
    co_await NextFrame();
    co_return 42;
}

Routine Fail(std::string& trace)
{
    trace += 'f';
    throw std::runtime_error("no luck");
    // Never reached, but it makes this function a coroutine, so that the error goes through the
    // awaiting routine instead of straight out of the call.
    co_return;
}

} // namespace

TEST_F(TasksTest, NestingCostsNoFrame)
{
    const auto outer = [](std::string& trace) -> Routine {
        co_await Say(trace, 'a');
        co_await SayAfterFrame(trace, 'b');
        co_await Say(trace, 'c');
        trace += std::to_string(co_await Answer());
    };
    const auto task = Start(outer(m_Recorded));
    EXPECT_EQ(m_Recorded, "a");
    Frame();
    // The awaited routine ends in this frame and the outer one goes on in it, so c follows b
    // without another frame.
    EXPECT_EQ(m_Recorded, "abc");
    Frame();
    EXPECT_EQ(m_Recorded, "abc42");
    EXPECT_FALSE(task->Running());
}

TEST_F(TasksTest, AMillionFinishedRoutinesNeedNoStack)
{
    const auto many = [](std::string& trace) -> Routine {
        for (int i = 0; i < 1'000'000; ++i) {
            co_await Say(trace, 'x');
            trace.clear();
        }
        trace = "done";
    };
    Start(many(m_Recorded));
    // All rounds run inside Start. If each finished routine left a call on the stack, a million of
    // them would overflow it.
    EXPECT_EQ(m_Recorded, "done");
}

TEST_F(TasksTest, WaitsFollowTheirClock)
{
    const auto wait = [](std::string& trace, Wait what, char letter) -> Routine {
        co_await what;
        trace += letter;
    };
    Time::Scale(0);
    Start(wait(m_Recorded, Seconds(0.015), 'g'));
    Start(wait(m_Recorded, RealSeconds(0.015), 'r'));
    Start(wait(m_Recorded, EndOfFrame(), 'e'));
    Frame();
    EXPECT_EQ(m_Recorded, "e");
    Frame();
    // Two frames make 0.02 real seconds, enough for the wait of 0.015, while the scaled clock
    // hasn't moved.
    EXPECT_EQ(m_Recorded, "er");
    Time::Scale(1);
    Frame();
    // Scaled time starts to count only now: 0.01 after this frame, and 0.02 after the next.
    EXPECT_EQ(m_Recorded, "er");
    Frame();
    EXPECT_EQ(m_Recorded, "erg");
}

TEST_F(TasksTest, EndTaskEndsAllLevelsAndKeepsItsResult)
{
    const auto inner = [](std::string& trace) -> Routine {
        co_await NextFrame();
        co_await EndTask(7);
        trace += '!';
    };
    const auto outer = [](std::string& trace, Routine inner) -> Routine {
        co_await std::move(inner);
        trace += '!';
    };
    const auto task = Start(outer(m_Recorded, inner(m_Recorded)));
    Frame();
    EXPECT_FALSE(task->Running());
    EXPECT_EQ(std::any_cast<int>(task->Result()), 7);
    // Neither routine gets past its wait, so no exclamation mark is written.
    EXPECT_EQ(m_Recorded, "");
}

TEST_F(TasksTest, AnErrorReachesTheOuterRoutineOrEndsTheTask)
{
    ExpectError("no luck");
    const auto careful = [](std::string& trace) -> Routine {
        try {
            co_await Fail(trace);
        } catch (const std::runtime_error&) {
            trace += 'c';
        }
    };
    Start(careful(m_Recorded));
    EXPECT_EQ(m_Recorded, "fc");

    const auto careless = [](std::string& trace) -> Routine {
        co_await Fail(trace);
        trace += '!';
    };
    // Nobody catches the error here, so it ends the task instead of leaving Start, and the rest of
    // the routine is skipped.
    EXPECT_FALSE(Start(careless(m_Recorded))->Running());
    EXPECT_EQ(m_Recorded, "fcf");
}

TEST_F(TasksTest, ATaskMayStopItself)
{
    std::shared_ptr<RoutineTask> task;
    // Takes the task by reference, as it is assigned only once Start has returned. The routine
    // must therefore wait before it uses it.
    const auto routine = [](std::string& trace, std::shared_ptr<RoutineTask>& self) -> Routine {
        const std::string local = "still here";
        co_await NextFrame();
        self->Stop();
        // Stopping doesn't destroy the routine while it runs: its locals stay valid up to the next
        // wait, from which it never returns, although the condition is true.
        trace = local;
        co_await Until([] { return true; });
        trace = "never";
    };
    task = Start(routine(m_Recorded, task));
    Frame();
    Frame();
    EXPECT_EQ(m_Recorded, "still here");
    EXPECT_FALSE(task->Running());
}

TEST_F(TasksTest, APausedTaskRestartsItsWait)
{
    const auto routine = [](std::string& trace) -> Routine {
        co_await Seconds(0.015);
        trace += 'x';
    };
    const auto task = Start(routine(m_Recorded));
    Frame();
    task->Pause(true);
    Frame(0.1);
    task->Pause(false);
    Frame();
    // The wait starts afresh after the pause. Had the 0.01 seconds from before it counted, 0.02
    // would have been enough.
    EXPECT_EQ(m_Recorded, "");
    Frame();
    EXPECT_EQ(m_Recorded, "x");

    const auto late = [](std::string& trace) -> Routine {
        co_await EndOfFrame();
        trace += 'e';
    };
    Start(late(m_Recorded))->Pause(true);
    Frame();
    // The end of the frame passes a paused task by.
    EXPECT_EQ(m_Recorded, "x");
}
