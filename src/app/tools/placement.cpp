/*
 * Attaches, detaches and looks up scene objects, and scales pixel measures of the screen to a
 * width of 900.
 */
#include "app/tools/placement.h"

#include "engine/core/world.h"
#include "engine/graphics/screen.h"
#include "kit/tools/scene_tools.h"

namespace KSGameTools {

void LocateParent(SceneObject& object, SceneObject* parent, bool setLayer)
{
    object.Parent(parent);
    if (parent && setLayer)
        KSCoreTools::SetLayer(object, parent->Layer());
    KSCoreTools::ResetTransform(object);
}

void DetachAndDestroy(SceneObject* object)
{
    if (!object)
        return;
    // Destruction comes later, so until then these steps keep the object from being seen or found
    // under its old parent.
    object->Active(false);
    object->Parent(nullptr);
    ::Destroy(object);
}

SceneObject* Find(std::string_view parentPath, std::string_view path, bool includeInactive)
{
    const SceneObject* const parent = World::Current().Root().Find(parentPath);
    // The includeInactive flag concerns only the object sought, not its parent.
    SceneObject* const found = parent && parent->ActiveInTree() ? parent->Find(path) : nullptr;
    return found && (includeInactive || found->ActiveInTree()) ? found : nullptr;
}

// Heights use this factor too: 1080 by 2160 pixels become 900 by 1800.
static float UnitsPerPixel() { return 900 / Screen::Size().x; }

Vec2 GetScaledScreenSize() { return Screen::Size() * UnitsPerPixel(); }

Rect GetScaledSafeArea()
{
    return {Screen::SafeArea().Min * UnitsPerPixel(), Screen::SafeArea().Size * UnitsPerPixel()};
}

} // namespace KSGameTools
