// Multicast events: code adds lambdas, templates bind methods by name.
#pragma once

#include "engine/core/guard.h"
#include "engine/core/ref.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <variant>
#include <vector>

class Component;
class Method;
class SceneObject;

// The argument of a bound method, from the template or from a control: the chosen page, the slider's value.
using Argument = std::variant<std::monostate, bool, int, float, std::string, Ref<SceneObject>>;

// A call that content has bound to an event: a method of a component, by name, with or without a fixed argument.
struct BoundCall
{
    Ref<Component> Target;
    const Method* Called = nullptr;
    Argument With;

    void Run(const Argument& fromEvent) const; // Exceptions are caught and logged.
};

template <class... Args> class Event
{
public:
    using Listener = std::function<void(Args...)>;

    // A copy keeps the bindings from content. Listeners added in code are not copied.
    Event() = default;
    Event(const Event& other) : Bound(other.Bound) {}
    Event& operator=(const Event& other)
    {
        Bound = other.Bound;
        return *this;
    }

    // The listener is dropped with its owner.
    void Add(Ref<EngineObject> owner, Listener listener)
    {
        m_Listeners.push_back(std::make_shared<Entry>(Entry{owner, std::move(listener)}));
    }
    void Remove(Ref<EngineObject> owner)
    {
        std::erase_if(m_Listeners, [&](const auto& entry) {
            const bool removed = entry->Owner == owner;
            if (removed)
                entry->Owner = nullptr; // A dispatch in progress skips it.
            return removed;
        });
    }

    // Calls every listener in the order they were added, then the bindings from content. A listener may add and remove
    // others meanwhile: new ones wait for the next call, removed ones aren't called any more. A listener that throws
    // stops neither the others nor the sender.
    void operator()(Args... args)
    {
        std::erase_if(m_Listeners, [](const auto& entry) { return !entry->Owner; });
        const auto listeners = m_Listeners;
        const auto bound = Bound;
        for (const auto& entry : listeners)
            if (const EngineObject* const owner = entry->Owner.Get())
                Guard(*owner, [&] { entry->Call(args...); });
        for (const BoundCall& call : bound)
            call.Run(FirstAsArgument(args...));
    }

    std::vector<BoundCall> Bound;

private:
    struct Entry
    {
        Ref<EngineObject> Owner;
        Listener Call;
    };

    static Argument FirstAsArgument() { return {}; }
    template <class First, class... Rest> static Argument FirstAsArgument(const First& first, const Rest&...)
    {
        if constexpr (std::is_constructible_v<Argument, const First&>)
            return Argument(first);
        else
            return {};
    }

    std::vector<std::shared_ptr<Entry>> m_Listeners;
};
