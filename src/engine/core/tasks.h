// The stepping core of all tasks. A task runs one routine with everything nested in it.
#pragma once

#include "engine/core/routine.h"

#include <array>
#include <functional>
#include <vector>

class TaskRunner;
class World;

class RoutineTask
{
public:
    // Checked before each step: the task ends as soon as it returns false.
    using KeepWorking = std::function<bool()>;
    explicit RoutineTask(Routine routine, KeepWorking keepWorking = nullptr);
    ~RoutineTask();
    RoutineTask(const RoutineTask&) = delete;
    RoutineTask& operator=(const RoutineTask&) = delete;

    bool Running() const { return m_Top != nullptr; }

    // Stops it at its current suspension point. A task may stop itself: its frames are freed once control has returned.
    void Stop();

    // Resuming a paused task restarts its pending wait.
    void Pause(bool paused);

    // What EndTask carried, if the task ended by one.
    const std::any& Result() const { return m_Result; }

private:
    friend class TaskRunner;
    friend struct Detail::RoutinePromise;

    // When the next step is due: a frame number, or a time on one of the clocks.
    struct Due
    {
        enum Clock
        {
            Frame,
            GameTime,
            RealTime,
            EndOfFrame,
            Count
        };
        Clock By = Frame;
        double At = 0;
    };
    using Clocks = std::array<double, Due::Count>;

    void Advance();
    void Arm();
    void Free();

    Routine m_Routine;
    Detail::RoutinePromise* m_Top; // The innermost running routine; null once the task has ended.
    KeepWorking m_KeepWorking;
    TaskRunner* m_Runner = nullptr; // Set while it is running.
    Wait m_Wait;
    Due m_Due;
    bool m_Stepping = false;
    bool m_Paused = false;
    std::any m_Result;
};

// Steps the tasks of a world in the order of their start.
class TaskRunner
{
public:
    explicit TaskRunner(World& world) : m_World(world) {}

    // The first step runs inside this call, unless the task is paused.
    void Start(std::shared_ptr<RoutineTask> task);

    void StopAll();
    std::size_t Count() const { return m_Entries.size(); } // Finished tasks are counted until the next frame.

    void StepFrame();
    void StepEndOfFrame();

private:
    friend class RoutineTask;

    // Due times are stored contiguously, so thousands of waiting tasks are skipped in one cache-friendly sweep.
    struct Entry
    {
        RoutineTask::Due Due;
        std::shared_ptr<RoutineTask> Task;
    };

    void Step(const RoutineTask::Clocks& now);

    World& m_World;
    std::vector<Entry> m_Entries;
    bool m_HasFinishedTasks = false; // Some entries are finished and await removal.
};
