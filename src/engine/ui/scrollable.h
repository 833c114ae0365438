// What the player moves by dragging it: scroll views, pages. They lie inside one another, and a drag goes to the
// nearest that moves its way.
#pragma once

#include "engine/ui/pointer.h"

struct Scrollable
{
    virtual ~Scrollable() = default;
    virtual bool MovesAlong(int axis) const = 0; // 0 is x, 1 is y.

    // Around an object; none when nothing there moves in the drag's direction.
    static SceneObject* Around(const SceneObject& object, const PointerEvent& drag);
};
