// The global event bus:
//
//   KSEventManager::SendEvent(EGameEvent::ENTER_MAP);
//   KSEventManager::RegisterEvent(EGameEvent::ENTER_MAP, *this, [this] { ... });
#pragma once

#include "engine/core/reflection/codec.h"
#include "kit/iks_singleton.h"

#include <map>

enum class EGameEvent
{
    NONE = 0, // In content: no event.
    WINDOW_SHOW = 1,
    RECEIVE_CHEST = 2,
    CAPTURE_AMMO_CHANGED = 3,
    CAPTURE_AGENT_LIFE_CHANGED = 4,
    CAPTURE_STATUS_CHANGED = 5,
    CAPTURE_ENTER_RESULT = 6,
    CAPTURE_ALIEN_LIFE_CHANGED = 7,
    BRANCH_DATA_ASSINGED = 8,
    BATTLE_ENTER_RESULT = 9,
    OPEN_CHEST_RESULT_CONFIRMED = 10,
    LURE_BUY = 11,
    ENTER_MAP = 12,
    BATTLE_ENTER_RESULT_WIN = 13,
    BATTLE_ENTER_RESULT_LOSE = 14
};
inline EnumNames Names(EGameEvent)
{
    return {"NONE",
            "WINDOW_SHOW",
            "RECEIVE_CHEST",
            "CAPTURE_AMMO_CHANGED",
            "CAPTURE_AGENT_LIFE_CHANGED",
            "CAPTURE_STATUS_CHANGED",
            "CAPTURE_ENTER_RESULT",
            "CAPTURE_ALIEN_LIFE_CHANGED",
            "BRANCH_DATA_ASSINGED",
            "BATTLE_ENTER_RESULT",
            "OPEN_CHEST_RESULT_CONFIRMED",
            "LURE_BUY",
            "ENTER_MAP",
            "BATTLE_ENTER_RESULT_WIN",
            "BATTLE_ENTER_RESULT_LOSE"};
}

// Attached to an object that lives for the whole run.
class KSEventManager final : public IKSSingleton<KSEventManager>
{
public:
    // Calls the listeners before it returns, in the order they were added. Without a manager nobody listens.
    static void SendEvent(EGameEvent event);

    // Until the registrar is destroyed or unregistered.
    static void RegisterEvent(EGameEvent event, Ref<EngineObject> registrar, std::function<void()> callback);
    static void UnregisterEvent(Ref<EngineObject> registrar); // From all events.

private:
    std::map<EGameEvent, Event<>> m_Events;
};
