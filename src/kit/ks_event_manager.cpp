/*
 * Passes game events to their listeners through a map from event to listener list. Registration
 * wraps each callback, so that sending runs it through Guard under the event's name.
 */
#include "kit/ks_event_manager.h"

#include "engine/core/guard.h"

static const RegisterComponent<KSEventManager> registered("EventManager");

void KSEventManager::SendEvent(EGameEvent event)
{
    if (!Instance || event == EGameEvent::NONE)
        return;
    if (const auto found = Instance->m_Events.find(event); found != Instance->m_Events.end())
        found->second();
}

void KSEventManager::RegisterEvent(EGameEvent event, Ref<EngineObject> registrar, std::function<void()> callback)
{
    // The enumerator's value is the index into the names, so the values must run from 0 without
    // gaps in the order of the names: LURE_BUY is 11 and takes the twelfth.
    const std::string_view name = Names(event)[static_cast<std::size_t>(event)];
    Instance->m_Events[event].Add(registrar, [name, callback = std::move(callback)] { Guard(name, callback); });
}

void KSEventManager::UnregisterEvent(Ref<EngineObject> registrar)
{
    // Does nothing once the manager is gone, so objects destroyed after it can still unregister.
    if (Instance)
        for (auto& [event, listeners] : Instance->m_Events)
            listeners.Remove(registrar);
}
