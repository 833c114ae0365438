/*
 * Walks a tree of objects with one recursive visitor, whose return value decides whether the walk
 * goes on.
 */
#include "kit/scene_tools.h"

#include <glm/matrix.hpp>

namespace KSCoreTools {

namespace {

// Depth-first, parents first, until the visitor returns false.
template <class Visitor> bool Visit(SceneObject& object, Visitor&& visitor)
{
    if (!visitor(object))
        return false;
    // A false from any depth is passed up through every level, so it ends the whole walk and not
    // just one branch.
    for (std::size_t i = 0; i < object.ChildCount(); ++i)
        if (!Visit(object.Child(i), visitor))
            return false;
    return true;
}

} // namespace

SceneObject* GetChildByEquals(SceneObject& root, std::string_view name)
{
    SceneObject* found = nullptr;
    Visit(root, [&](SceneObject& object) {
        // Each visit overwrites the result, which is right because the walk stops at the first
        // match.
        found = object.Name() == name ? &object : nullptr;
        return !found;
    });
    return found;
}

std::vector<SceneObject*> GetChildsByEquals(SceneObject& root, std::string_view name)
{
    std::vector<SceneObject*> found;
    Visit(root, [&](SceneObject& object) {
        if (object.Name() == name)
            found.push_back(&object);
        return true;
    });
    return found;
}

void SetLayer(SceneObject& root, int layer)
{
    Visit(root, [layer](SceneObject& object) {
        object.Layer(layer);
        return true;
    });
}

Vec3 GetRelativePosition(const SceneObject& object, const SceneObject& space)
{
    // The 1 in the fourth place makes the translation count. The space needs a scale other than
    // zero on every axis, or its matrix has no inverse.
    return glm::inverse(space.ToWorld()) * Vec4(object.WorldPosition(), 1);
}

} // namespace KSCoreTools
