#include "engine/core/tasks.h"

#include "engine/core/guard.h"
#include "engine/core/world.h"

#include <limits>

namespace Detail {

RoutinePromise::Suspend RoutinePromise::await_transform(Wait wait)
{
    Task->m_Wait = wait;
    return {};
}

RoutinePromise::Suspend RoutinePromise::await_transform(EndTask end)
{
    Task->m_Result = std::move(end.Result);
    Task->Stop();
    return {};
}

RoutinePromise::Suspend RoutinePromise::WaitFor(Waitable& condition)
{
    if (!condition.KeepWaiting() && Task->Running()) // A stopped task isn't resumed, whatever it waits for.
        return {true};
    Task->m_Wait = {Wait::Kind::Condition, 0, &condition};
    return {};
}

void RoutinePromise::Enter(RoutinePromise& inner)
{
    inner.Task = Task;
    inner.Outer = this;
    if (Task->Running()) // Creating the inner routine may have stopped the task.
        Task->m_Top = &inner;
}

void RoutinePromise::Finished() noexcept
{
    if (Task->Running())
        Task->m_Top = Outer;
}

} // namespace Detail

RoutineTask::RoutineTask(Routine routine, KeepWorking keepWorking)
    : m_Routine(std::move(routine)), m_Top(m_Routine ? &m_Routine.Promise() : nullptr),
      m_KeepWorking(std::move(keepWorking))
{
    if (m_Top)
        m_Top->Task = this;
}

RoutineTask::~RoutineTask() = default;

void RoutineTask::Stop()
{
    m_Top = nullptr;
    if (!m_Stepping)
        Free();
}

void RoutineTask::Free()
{
    if (m_Runner)
        std::exchange(m_Runner, nullptr)->m_HasFinishedTasks = true;
    m_Wait = {};
    // Moved out first: destructors in the coroutine frames may still access this task.
    const Routine routine = std::move(m_Routine);
    const KeepWorking keepWorking = std::move(m_KeepWorking);
}

void RoutineTask::Pause(bool paused)
{
    if (m_Paused == paused)
        return;
    m_Paused = paused;
    if (!paused && m_Runner)
        Arm();
}

void RoutineTask::Arm()
{
    World& world = m_Runner->m_World;
    if (m_Wait.What == Wait::Kind::GameTime && m_Wait.Seconds > 0)
        m_Due = {Due::GameTime, world.Time().Game + m_Wait.Seconds};
    else if (m_Wait.What == Wait::Kind::RealTime && m_Wait.Seconds > 0)
        m_Due = {Due::RealTime, world.GetClock().RealTime() + m_Wait.Seconds};
    else if (m_Wait.What == Wait::Kind::EndOfFrame)
        m_Due = {Due::EndOfFrame, 0};
    else
        m_Due = {Due::Frame, static_cast<double>(world.Time().Frame + 1)};
}

void RoutineTask::Advance()
{
    m_Stepping = true;
    const bool went = Guard("A task ended early", [this] {
        if (m_KeepWorking && !m_KeepWorking())
            m_Top = nullptr;
        else if (m_Wait.What != Wait::Kind::Condition || !m_Wait.Condition->KeepWaiting())
            m_Wait = {};
        while (m_Top && m_Wait.What == Wait::Kind::None)
            m_Top->Self.resume();
        if (m_Routine && m_Routine.Promise().Error)
            std::rethrow_exception(m_Routine.Promise().Error);
    });
    if (!went)
        m_Top = nullptr;
    m_Stepping = false;
    if (m_Top)
        Arm();
    else
        Free();
}

void TaskRunner::Start(std::shared_ptr<RoutineTask> task)
{
    task->m_Runner = this;
    m_Entries.push_back({{}, task});
    m_World.BecomeCurrent();
    if (!task->m_Paused)
        task->Advance();
}

void TaskRunner::StopAll()
{
    for (const Entry& entry : std::exchange(m_Entries, {}))
        entry.Task->Stop();
}

constexpr double Never = -std::numeric_limits<double>::infinity(); // Earlier than any time.

void TaskRunner::StepFrame()
{
    const World::Times& time = m_World.Time();
    Step({static_cast<double>(time.Frame), time.Game, m_World.GetClock().RealTime(), Never});
}

void TaskRunner::StepEndOfFrame() { Step({Never, Never, Never, 0}); }

void TaskRunner::Step(const RoutineTask::Clocks& now)
{
    const auto reached = [&now](const RoutineTask::Due& due) { return now[due.By] >= due.At; };
    const std::size_t count = m_Entries.size(); // Tasks started during the loop have already had their first step.
    for (std::size_t i = 0; i < count; ++i) {
        if (!reached(m_Entries[i].Due))
            continue;
        const std::shared_ptr<RoutineTask> task =
            m_Entries[i].Task; // The step may start others and reallocate the list.
        if (task->Running() && !task->m_Paused && !task->m_Stepping && reached(task->m_Due))
            task->Advance();
        m_Entries[i].Due = task->m_Due;
    }
    if (std::exchange(m_HasFinishedTasks, false))
        std::erase_if(m_Entries, [](const Entry& entry) { return !entry.Task->m_Runner; });
}
