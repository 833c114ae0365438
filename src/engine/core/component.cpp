/*
 * Keeps the registry that maps content names to component types, and hands a component's enabling
 * and its tasks on to the world of its object.
 */
#include "engine/core/component.h"

#include "engine/core/world.h"

#include <map>

namespace {

std::map<std::string, const ComponentType*, std::less<>>& Registry()
{
    // Created on first use, because static objects in other source files register types before
    // main(), in no fixed order.
    static std::map<std::string, const ComponentType*, std::less<>> registry;
    return registry;
}

} // namespace

const ComponentType* ComponentType::Find(std::string_view name)
{
    const auto found = Registry().find(name);
    return found == Registry().end() ? nullptr : found->second;
}

std::vector<const ComponentType*> ComponentType::All()
{
    std::vector<const ComponentType*> types;
    for (const auto& [name, type] : Registry())
        types.push_back(type);
    return types;
}

void ComponentType::Register(std::string name)
{
    m_Name = std::move(name);
    // A duplicate name leaves the first type registered and throws.
    if (!Registry().emplace(m_Name, this).second)
        throw std::logic_error("two components are registered as " + m_Name);
}

void Component::Enabled(bool enabled)
{
    m_Enabled = enabled;
    // Outside a world only the flag changes; nothing is started or stopped.
    if (!m_Object->m_World)
        return;
    if (enabled)
        m_Object->m_World->Start(*this);
    else
        m_Object->m_World->Stop(*this);
}

void Component::StartTask(Routine routine)
{
    // The routine is dropped here without running its first step.
    if (!m_Object->ActiveInTree() || m_Stage == LifeStage::Ended)
        return;
    // Sweeps out finished tasks, so that the list doesn't grow with each start.
    std::erase_if(m_Tasks, [](const auto& task) { return !task->Running(); });
    m_Tasks.push_back(std::make_shared<RoutineTask>(std::move(routine)));
    const auto task = m_Tasks.back(); // The first step may start others.
    m_Object->m_World->Tasks().Start(task);
}

void Component::StopTasks()
{
    // The list is emptied before the first Stop(), so that a change to m_Tasks meanwhile can't
    // disturb this loop.
    for (const auto& task : std::exchange(m_Tasks, {}))
        task->Stop();
}
