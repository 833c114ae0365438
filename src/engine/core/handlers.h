// Sends a notice to the components of an object that extend a handler interface, such as OnClick or OnContact.
#pragma once

#include "engine/core/guard.h"
#include "engine/core/scene_object.h"

// Only running components are called. They may do with the object whatever they like.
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
