/*
 * Keeps the listeners of each event in a map that registration fills. Sending looks an event up
 * without adding an entry, so one that nobody registered for costs only the search.
 */
#include "kit/event_bus.h"

REGISTER_COMPONENT(KSEventManager, "EventManager");

void KSEventManager::SendEvent(EGameEvent event)
{
    if (!Instance || event == EGameEvent::NONE)
        return;
    if (const auto found = Instance->m_Events.find(event); found != Instance->m_Events.end())
        found->second();
}

void KSEventManager::RegisterEvent(EGameEvent event, Ref<EngineObject> registrar, std::function<void()> callback)
{
    // The manager must exist by now: this dereferences Instance unchecked, while sending and
    // unregistering tolerate its absence.
    Instance->m_Events[event].Add(registrar, std::move(callback));
}

void KSEventManager::UnregisterEvent(Ref<EngineObject> registrar)
{
    if (Instance)
        for (auto& [event, listeners] : Instance->m_Events)
            listeners.Remove(registrar);
}
