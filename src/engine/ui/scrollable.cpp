/*
 * Walks up from an object's parent, never testing the object itself, to the first running
 * Scrollable that moves along the drag's axis.
 */
#include "engine/ui/scrollable.h"

#include "engine/core/scene_object.h"

SceneObject* Scrollable::Around(const SceneObject& object, const PointerEvent& drag)
{
    for (SceneObject* around = object.Parent(); around; around = around->Parent())
        if (const Scrollable* view = around->Get<Scrollable>())
            if (view->MovesAlong(drag.Sideways() ? 0 : 1) && dynamic_cast<const Component&>(*view).Running())
                return around;
    return nullptr;
}
