// Dispatches an event to the components of an object that implement a handler interface, such as OnClick or OnContact.
#pragma once

#include "engine/core/guard.h"
#include "engine/core/scene_object.h"

// Only running components are called. They may safely change or destroy the object.
template <class Handler, class Call> void CallHandlers(const SceneObject& object, Call call)
{
    std::vector<Ref<Component>> components;
    for (const auto& component : object.Components())
        if (dynamic_cast<Handler*>(component.get()))
            components.push_back(component.get());
    for (const Ref<Component>& component : components)
        if (component && component->Running())
            Guard(*component, [&] { call(dynamic_cast<Handler&>(*component)); });
}
