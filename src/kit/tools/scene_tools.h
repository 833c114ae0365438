// Searching and changing trees of objects whose structure the code doesn't know, such as models.
#pragma once

#include "engine/core/scene_object.h"

namespace KSCoreTools {

// Depth-first search by name, the object itself included. Null when nothing matches.
SceneObject* GetChildByEquals(SceneObject& root, std::string_view name);
std::vector<SceneObject*> GetChildsByEquals(SceneObject& root, std::string_view name);
SceneObject* GetChildByContains(SceneObject& root, std::string_view part);

// The object itself, then its ancestors.
SceneObject* GetParentByEquals(SceneObject& object, std::string_view name);
SceneObject* GetParentByContains(SceneObject& object, std::string_view part);

SceneObject* FindChild(SceneObject& parent, std::string_view name);                     // Itself, or a direct child.
std::vector<SceneObject*> GetChildren(const SceneObject& parent, bool includeInactive); // One level.
void DestroyChildren(const SceneObject& parent);
void SetAllChildActive(SceneObject& root, bool active); // The deepest first, the root last.
void AddChild(SceneObject& parent, SceneObject& child); // Then resets its transform.
void ResetTransform(SceneObject& object);               // At the parent's origin, neither rotated nor scaled.

template <class T> T& GetAddComponent(SceneObject& object)
{
    T* const found = object.Get<T>();
    return found ? *found : object.Add<T>();
}

void SetLayer(SceneObject& root, int layer);
void RecursiveDownSetRenderQueue(SceneObject& root, int order); // See Material::Order.

// An object's position in the space of another, so that a panel can be put beside it.
Vec3 GetRelativePosition(const SceneObject& object, const SceneObject& space);

} // namespace KSCoreTools

// Sibling order. The object moves under the target's parent first, keeping its world transform.
namespace Extension {

void BeforeTo(SceneObject& object, const SceneObject& target);
void NextTo(SceneObject& object, const SceneObject& target);

} // namespace Extension
