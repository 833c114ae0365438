// Taps and drags. A component takes part by extending the handlers that it wants:
//
//   class CardCell : public Component, public OnClick, public OnDrag { ... };
//
// A tap bubbles up from the object that was hit to the first one with a handler, and reaches all handlers there. That
// object captures the pointer until it goes up.
#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

#include <cmath>

class SceneObject;

struct PointerEvent
{
    int Pointer = 0;
    Vec2 Position{0, 0};      // In pixels of the screen, from its upper left corner.
    Vec2 Delta{0, 0};         // Since the last event of this pointer.
    Vec2 PressPosition{0, 0}; // Where it went down.
    float Pressure = 1;       // Of the finger; 1 where the device reports none.
    Ref<SceneObject> Hit;     // What lies under it now, whoever gets the event.
    Ref<SceneObject> Pressed; // What it went down on.
    // What is being dragged, or will be. A handler may set another object, which gets the drag from then on, with a
    // beginning and an end of its own; or none, and the drag is over.
    Ref<SceneObject> Dragged;

    // Whether it went rather sideways than up or down since it was pressed.
    bool Sideways() const
    {
        const Vec2 way = Position - PressPosition;
        return std::abs(way.x) > std::abs(way.y);
    }
};

struct OnPointerDown
{
    virtual ~OnPointerDown() = default;
    virtual void PointerDown(PointerEvent& event) = 0;
};
struct OnPointerUp
{
    virtual ~OnPointerUp() = default;
    virtual void PointerUp(PointerEvent& event) = 0;
};
struct OnPointerEnter
{
    virtual ~OnPointerEnter() = default;
    virtual void PointerEnter(PointerEvent& event) = 0;
};
struct OnPointerExit
{
    virtual ~OnPointerExit() = default;
    virtual void PointerExit(PointerEvent& event) = 0;
};
struct OnClick // Down and up on the same object, without a drag between.
{
    virtual ~OnClick() = default;
    virtual void Click(PointerEvent& event) = 0;
};
struct OnHold // The pointer has rested on it for half a second. No click follows.
{
    virtual ~OnHold() = default;
    virtual void Hold(PointerEvent& event) = 0;
};
struct OnSelect // What was pressed last is selected, until the next press.
{
    virtual ~OnSelect() = default;
    virtual void Select(PointerEvent& event) = 0;
    virtual void UpdateSelected(PointerEvent&) {} // Every frame.
};
struct OnDrag
{
    virtual ~OnDrag() = default;
    virtual void DragPossible(PointerEvent&) {} // The pointer went down: a drag may follow.
    virtual void DragBegin(PointerEvent&) {}
    virtual void Drag(PointerEvent& event) = 0;
    virtual void DragEnd(PointerEvent&) {}
};
struct OnDrop // On what lies under the pointer when a drag ends.
{
    virtual ~OnDrop() = default;
    virtual void Drop(PointerEvent& event) = 0;
};
struct OnScroll
{
    virtual ~OnScroll() = default;
    virtual void Scroll(PointerEvent& event, Vec2 notches) = 0;
};
