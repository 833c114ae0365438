// The stepping core of all tasks. A task runs one routine with everything nested in it.
#pragma once

#include "engine/core/routine.h"

#include <cstdint>
#include <functional>
#include <vector>

class RoutineTask
{
public:
    // Asked before each step: the task ends without another one once this is false.
    using KeepWorking = std::function<bool()>;
    explicit RoutineTask(Routine routine, KeepWorking keepWorking = nullptr);
    ~RoutineTask();
    RoutineTask(const RoutineTask&) = delete;
    RoutineTask& operator=(const RoutineTask&) = delete;

    bool Running() const { return m_Top != nullptr; }

    // Ends it where it waits. A task may stop itself: its frames are freed once control has come back.
    void Stop();

    // A paused task stands still; going on, it waits its pending wait once more from the beginning.
    void Pause(bool paused);

    // What EndTask carried, if the task ended by one.
    const std::any& Result() const { return m_Result; }

private:
    friend class TaskRunner;
    friend struct Detail::RoutinePromise;

    bool Due(double gameTime, double realTime, std::uint64_t frame);
    void Advance();
    void Arm();
    void Free();

    Routine m_Routine;
    Detail::RoutinePromise* m_Top; // The innermost running routine; none once the task has ended.
    KeepWorking m_KeepWorking;
    Wait m_Wait;
    double m_Until = 0;
    std::uint64_t m_UntilFrame = 0;
    bool m_Stepping = false;
    bool m_Paused = false;
    std::any m_Result;
};

// Steps the tasks of a world in the order of their start.
class TaskRunner
{
public:
    // The first step runs inside this call, unless the task is paused.
    void Start(std::shared_ptr<RoutineTask> task);

    void StopAll();

    void StepFrame();
    void StepEndOfFrame();

private:
    void Step(bool endOfFrame);
    std::vector<std::shared_ptr<RoutineTask>> m_Tasks;
};
