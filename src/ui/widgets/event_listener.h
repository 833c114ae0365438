// Relays pointer events to callbacks, for code that reacts to an object without a component of its own:
//
//   UIEventListener::Get(icon).onClick = [](SceneObject& tapped) { ... };
#pragma once

#include "engine/core/scene_object.h"
#include "engine/ui/pointer.h"

class UIEventListener final : public Component,
                              public OnClick,
                              public OnPointerDown,
                              public OnPointerUp,
                              public OnPointerEnter,
                              public OnPointerExit,
                              public OnSelect
{
public:
    using VoidDelegate = std::function<void(SceneObject&)>;

    static UIEventListener& Get(SceneObject& object); // Adds the component if it is missing.
    void Clear() { onClick = onDown = onUp = onEnter = onExit = onSelect = onUpdateSelect = nullptr; }

    VoidDelegate onClick, onDown, onUp, onEnter, onExit, onSelect, onUpdateSelect;

    void Click(PointerEvent&) override { Call(onClick); }
    void PointerDown(PointerEvent&) override { Call(onDown); }
    void PointerUp(PointerEvent&) override { Call(onUp); }
    void PointerEnter(PointerEvent&) override { Call(onEnter); }
    void PointerExit(PointerEvent&) override { Call(onExit); }
    void Select(PointerEvent&) override { Call(onSelect); }
    void UpdateSelected(PointerEvent&) override { Call(onUpdateSelect); }

private:
    void Call(VoidDelegate callback); // A copy: the callback may clear itself.
};
