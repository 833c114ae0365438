// An observable value: late subscribers get the current one immediately.
#pragma once

#include "engine/core/event.h"

#include <optional>

template <class T> class KSSubjectBehaviour
{
public:
    // Calls the listener with the current value, if any, and with each later one, for its owner's lifetime.
    void Subscribe(Ref<EngineObject> owner, std::function<void(T)> listener)
    {
        m_OnNext.Add(owner, listener);
        if (m_Value)
            listener(*m_Value);
    }
    void Unsubscribe(Ref<EngineObject> owner) { m_OnNext.Remove(owner); }

    void Next(T value)
    {
        m_Value = value;
        m_OnNext(std::move(value));
    }
    void Reset() { m_Value.reset(); }

    const std::optional<T>& Value() const { return m_Value; }

private:
    std::optional<T> m_Value;
    Event<T> m_OnNext;
};
