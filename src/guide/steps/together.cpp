/*
 * Starts each routine as a task of the current world, then checks once per frame whether any still
 * runs. The tasks are held by a local object of the waiting routine, whose destructor stops them,
 * so they end with it even if it is dropped halfway.
 */
#include "guide/steps/together.h"

#include "engine/core/world.h"

#include <algorithm>

namespace Guides {

struct StartedTasks
{
    std::vector<std::shared_ptr<RoutineTask>> Tasks;
    ~StartedTasks()
    {
        for (const auto& task : Tasks)
            task->Stop();
    }
    bool AreRunning() const
    {
        return std::ranges::any_of(Tasks, [](const auto& task) { return task->Running(); });
    }
};

Routine RunTogether(std::vector<Routine> routines)
{
    StartedTasks started;
    for (Routine& routine : routines) {
        started.Tasks.push_back(std::make_shared<RoutineTask>(std::move(routine)));
        World::Current().Tasks().Start(started.Tasks.back());
    }
    // With no routines this ends at once, without waiting a frame.
    while (started.AreRunning())
        co_await NextFrame();
}

} // namespace Guides
