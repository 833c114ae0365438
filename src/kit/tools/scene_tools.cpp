#include "kit/tools/scene_tools.h"

#include "engine/graphics/renderer.h"

#include <glm/matrix.hpp>

#include <limits>

namespace KSCoreTools {

namespace {

// Depth-first, parents first, until the visitor returns false.
template <class Visitor> bool Visit(SceneObject& object, Visitor&& visitor)
{
    if (!visitor(object))
        return false;
    for (std::size_t i = 0; i < object.ChildCount(); ++i)
        if (!Visit(object.Child(i), visitor))
            return false;
    return true;
}

template <class Matches> SceneObject* FindDescendant(SceneObject& root, Matches matches)
{
    SceneObject* found = nullptr;
    Visit(root, [&](SceneObject& object) {
        found = matches(object.Name()) ? &object : nullptr;
        return !found;
    });
    return found;
}

template <class Matches> SceneObject* FindAncestor(SceneObject* object, Matches matches)
{
    while (object && !matches(object->Name()))
        object = object->Parent();
    return object;
}

auto Equals(std::string_view wanted)
{
    return [wanted](const std::string& name) { return name == wanted; };
}

auto Contains(std::string_view part)
{
    return [part](const std::string& name) { return name.find(part) != name.npos; };
}

} // namespace

SceneObject* GetChildByEquals(SceneObject& root, std::string_view name) { return FindDescendant(root, Equals(name)); }
SceneObject* FindChild(SceneObject& parent, std::string_view name)
{
    if (parent.Name() == name)
        return &parent;
    for (SceneObject* const child : GetChildren(parent, true))
        if (child->Name() == name)
            return child;
    return nullptr;
}
SceneObject* GetChildByContains(SceneObject& root, std::string_view part)
{
    return FindDescendant(root, Contains(part));
}
SceneObject* GetParentByEquals(SceneObject& object, std::string_view name)
{
    return FindAncestor(&object, Equals(name));
}
SceneObject* GetParentByContains(SceneObject& object, std::string_view part)
{
    return FindAncestor(&object, Contains(part));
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

std::vector<SceneObject*> GetChildren(const SceneObject& parent, bool includeInactive)
{
    std::vector<SceneObject*> children;
    for (std::size_t i = 0; i < parent.ChildCount(); ++i)
        if (includeInactive || parent.Child(i).Active())
            children.push_back(&parent.Child(i));
    return children;
}

void DestroyChildren(const SceneObject& parent)
{
    for (SceneObject* child : GetChildren(parent, true))
        Destroy(child);
}

void SetAllChildActive(SceneObject& root, bool active)
{
    for (SceneObject* child : GetChildren(root, true))
        SetAllChildActive(*child, active);
    root.Active(active);
}

void AddChild(SceneObject& parent, SceneObject& child)
{
    child.Parent(&parent);
    ResetTransform(child);
}

void ResetTransform(SceneObject& object)
{
    object.Position(Vec3(0));
    object.Euler(Vec3(0));
    object.Scale(Vec3(1));
}

void SetLayer(SceneObject& root, int layer)
{
    Visit(root, [layer](SceneObject& object) {
        object.Layer(layer);
        return true;
    });
}

void RecursiveDownSetRenderQueue(SceneObject& root, int order)
{
    for (Renderer* const renderer : root.GetInChildren<Renderer>(true))
        renderer->Order = order;
}

Vec3 GetRelativePosition(const SceneObject& object, const SceneObject& space)
{
    return glm::inverse(space.ToWorld()) * Vec4(object.WorldPosition(), 1);
}

} // namespace KSCoreTools

namespace Extension {

// Last first, so that the target's index no longer depends on where the object was.
static void MoveBeside(SceneObject& object, const SceneObject& target, std::size_t offset)
{
    if (object.Parent() != target.Parent())
        object.Parent(target.Parent(), true);
    object.SiblingIndex(std::numeric_limits<std::size_t>::max());
    object.SiblingIndex(target.SiblingIndex() + offset);
}

void BeforeTo(SceneObject& object, const SceneObject& target) { MoveBeside(object, target, 0); }
void NextTo(SceneObject& object, const SceneObject& target) { MoveBeside(object, target, 1); }

} // namespace Extension
