#include "engine/core/tasks.h"

#include "base/format.h"
#include "base/log.h"
#include "engine/core/world.h"

namespace {

std::string Describe(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (...) {
        return "an unknown exception";
    }
}

} // namespace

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
    if (!condition.KeepWaiting())
        return {true};
    Task->m_Wait = {Wait::Kind::Condition, 0, &condition};
    return {};
}

void RoutinePromise::Enter(RoutinePromise& inner)
{
    inner.Task = Task;
    inner.Outer = this;
    if (Task->Running()) // Making the inner routine may have stopped the task.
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
    m_Wait = {};
    // Moved out first: what the frames leave behind may look at this task once more.
    const Routine routine = std::move(m_Routine);
    const KeepWorking keepWorking = std::move(m_KeepWorking);
}

void RoutineTask::Pause(bool paused)
{
    if (m_Paused == paused)
        return;
    m_Paused = paused;
    if (!paused)
        Arm();
}

void RoutineTask::Arm()
{
    const World::Times& time = World::Current().Time();
    m_UntilFrame = time.Frame + 1;
    if (m_Wait.What == Wait::Kind::GameTime)
        m_Until = time.Game + m_Wait.Seconds;
    else if (m_Wait.What == Wait::Kind::RealTime)
        m_Until = World::Current().GetClock().RealTime() + m_Wait.Seconds;
}

bool RoutineTask::Due(double gameTime, double realTime, std::uint64_t frame)
{
    if (m_Paused || m_Stepping || frame < m_UntilFrame)
        return false;
    switch (m_Wait.What) {
    case Wait::Kind::GameTime:
        return gameTime >= m_Until;
    case Wait::Kind::RealTime:
        return realTime >= m_Until;
    default:
        return true;
    }
}

void RoutineTask::Advance()
{
    m_Stepping = true;
    try {
        if (m_KeepWorking && !m_KeepWorking())
            m_Top = nullptr;
        else if (m_Wait.What != Wait::Kind::Condition || !m_Wait.Condition->KeepWaiting())
            m_Wait = {};
        while (m_Top && m_Wait.What == Wait::Kind::None)
            m_Top->Self.resume();
        if (m_Routine && m_Routine.Promise().Error)
            std::rethrow_exception(m_Routine.Promise().Error);
    } catch (...) {
        Log::Error(Format("A task ended early: {0}", Describe(std::current_exception())));
        m_Top = nullptr;
    }
    m_Stepping = false;
    if (m_Top)
        Arm();
    else
        Free();
}

void TaskRunner::Start(std::shared_ptr<RoutineTask> task)
{
    m_Tasks.push_back(task);
    if (!task->m_Paused)
        task->Advance();
}

void TaskRunner::StopAll()
{
    for (const auto& task : std::exchange(m_Tasks, {}))
        task->Stop();
}

void TaskRunner::StepFrame() { Step(false); }

void TaskRunner::StepEndOfFrame() { Step(true); }

void TaskRunner::Step(bool endOfFrame)
{
    const World::Times& time = World::Current().Time();
    const double realTime = World::Current().GetClock().RealTime();
    const std::size_t count = m_Tasks.size(); // What starts meanwhile has had its first step.
    for (std::size_t i = 0; i < count; ++i) {
        RoutineTask& task = *m_Tasks[i];
        if (!task.Running() || (task.m_Wait.What == Wait::Kind::EndOfFrame) != endOfFrame)
            continue;
        if (endOfFrame || task.Due(time.Game, realTime, time.Frame)) {
            const std::shared_ptr<RoutineTask> kept = m_Tasks[i]; // The step may start others and move the list.
            kept->Advance();
        }
    }
    std::erase_if(m_Tasks, [](const auto& task) { return !task->Running() && !task->m_Stepping; });
}
