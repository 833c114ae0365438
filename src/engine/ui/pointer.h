// Taps and drags. A component implements the handler interfaces that it needs:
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
    float Pressure = 1;       // Touch pressure; 1 where the device reports none.
    Ref<SceneObject> Hit;     // The object under it now, whichever one gets the event.
    Ref<SceneObject> Pressed; // The object that it was pressed on.
    // The object that is being dragged, or will be. A handler may redirect the drag to another object, which gets its
    // own begin and end events, or set null to end the drag.
    Ref<SceneObject> Dragged;

    // Whether it has moved more horizontally than vertically since the press.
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
    // Then it isn't meant by somebody who taps on after what has covered it is gone.
    virtual bool CostsAtOnce() const { return false; }
};
struct OnHold // Long press: the pointer has rested on it for half a second. No click follows.
{
    virtual ~OnHold() = default;
    virtual void Hold(PointerEvent& event) = 0;
};
struct OnSelect // The object pressed last is selected, until the next press.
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
struct OnDrop // Called on the object under the pointer when a drag ends.
{
    virtual ~OnDrop() = default;
    virtual void Drop(PointerEvent& event) = 0;
};
struct OnScroll
{
    virtual ~OnScroll() = default;
    virtual void Scroll(PointerEvent& event, Vec2 notches) = 0;
};
