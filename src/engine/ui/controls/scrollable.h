// Nested scrolling of scroll views and pages: a drag goes to the nearest one that moves in its direction.
#pragma once

#include "engine/ui/pointer.h"

struct Scrollable
{
    virtual ~Scrollable() = default;
    virtual bool MovesAlong(int axis) const = 0; // 0 is x, 1 is y.

    // The normalized scroll position: 0, 0 is the lower left end, 1, 1 the upper right one.
    virtual Vec2 Position() const = 0;
    virtual void Position(Vec2 position) = 0;
    virtual Vec2 VisibleFraction() const = 0; // The visible fraction of the content, at most 1.
    virtual void Settle() {}                  // A scroll bar has released it.

    // The nearest scrollable ancestor that moves along the axis, or in the drag's direction; null if there is none.
    static SceneObject* Around(const SceneObject& object, int axis);
    static SceneObject* Around(const SceneObject& object, const PointerEvent& drag)
    {
        return Around(object, drag.Sideways() ? 0 : 1);
    }
};
