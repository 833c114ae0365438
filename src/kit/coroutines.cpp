/*
 * Runs routines in slots. Both Start overloads lead to Run, which stops the slot's previous task,
 * stores the new one and hands it to the world's tasks. The manager holds only weak references to
 * tasks, through which enabling or disabling it resumes or pauses them together.
 */
#include "kit/coroutines.h"

#include "engine/core/world.h"

namespace KESTOVA::Coroutines {

REGISTER_COMPONENT(CoroutineManager, "CoroutineManager");

void CoroutineState::Reset()
{
    // m_Task stays set after the stop; Run replaces it at the next start.
    if (m_Task)
        m_Task->Stop();
}

void CoroutineManager::Start(CoroutineState& slot, Routine routine)
{
    // Capturing the slot by reference works because it can't be copied and its destructor stops
    // the task.
    Instance->Run(slot, std::move(routine), [&slot] { return slot.keepWorking(); });
}

std::shared_ptr<CoroutineState> CoroutineManager::Start(Ref<EngineObject> owner, Routine routine)
{
    const auto slot = std::make_shared<CoroutineObject>(owner);
    Instance->Run(*slot, std::move(routine),
                  [slot] { return slot->keepWorking(); }); // Keeps the slot alive while it runs.
    return slot;
}

void CoroutineManager::Run(CoroutineState& slot, Routine routine, RoutineTask::KeepWorking keepWorking)
{
    slot.Reset();
    // Stored before the first step, which may query, reset or restart the slot.
    const auto task = std::make_shared<RoutineTask>(std::move(routine), std::move(keepWorking));
    slot.m_Task = task;
    // Drops released tasks at each start, so that the list doesn't grow for the whole run.
    std::erase_if(m_States, [](const auto& state) { return state.expired(); });
    m_States.push_back(task);
    // Must precede the start, which runs the first step: a task started while the manager is
    // inactive has to be paused by then.
    task->Pause(!Running());
    // The local pointer keeps the task alive here even if its first step restarts the slot and so
    // replaces m_Task.
    World::Current().Tasks().Start(task);
}

void CoroutineManager::Pause(bool paused)
{
    for (const auto& state : m_States)
        if (const auto task = state.lock())
            task->Pause(paused);
}

} // namespace KESTOVA::Coroutines
