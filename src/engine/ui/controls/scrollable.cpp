/*
 * Climbs the ancestors of an object, leaving out the object itself, to the nearest running
 * scrollable that moves along an axis.
 */
#include "engine/ui/controls/scrollable.h"

#include "engine/core/scene_object.h"

SceneObject* Scrollable::Around(const SceneObject& object, int axis)
{
    for (SceneObject* around = object.Parent(); around; around = around->Parent())
        if (const Scrollable* view = around->Get<Scrollable>())
            if (view->MovesAlong(axis) && dynamic_cast<const Component&>(*view).Running())
                return around;
    return nullptr;
}
