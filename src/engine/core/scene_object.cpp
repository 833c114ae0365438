#include "engine/core/scene_object.h"

#include "engine/core/assets/templates.h"
#include "engine/core/guard.h"
#include "engine/core/world.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

SceneObject::~SceneObject() = default;

// Hierarchy

void SceneObject::Active(bool active)
{
    if (m_Active == active || (active && m_Ended))
        return;
    m_Active = active;
    RefreshActive();
}

// Propagates the active state down the tree and runs the life cycle hooks that follow from it.
void SceneObject::RefreshActive()
{
    const bool active = m_Active && m_World && (!m_Parent || m_Parent->m_ActiveInTree);
    if (active == m_ActiveInTree)
        return;
    if (active)
        m_World->Activate(*this);
    else
        m_World->Deactivate(*this);
}

SceneObject* SceneObject::Parent() const { return m_Parent && m_Parent->m_Parent ? m_Parent : nullptr; }

void SceneObject::Parent(SceneObject* parent, bool keepWorldPlace)
{
    SceneObject& target = parent ? *parent : *m_World->m_Root;
    if (&target == m_Parent)
        return;
    if (target.IsWithin(*this))
        throw std::logic_error("'" + m_Name + "' can't hang below itself");
    const Vec3 position = WorldPosition();
    const Quat rotation = WorldRotation();
    target.Attach(Detach(), target.m_Children.size());
    MarkTransformDirty();
    if (keepWorldPlace) {
        WorldPosition(position);
        Rotation(glm::inverse(target.WorldRotation()) * rotation);
    }
    NotifyComponents(&Component::OnReordered);
    RefreshActive();
}

std::size_t SceneObject::SiblingIndex() const
{
    const auto& siblings = m_Parent->m_Children;
    return std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; }) -
           siblings.begin();
}

void SceneObject::SiblingIndex(std::size_t index)
{
    SceneObject& parent = *m_Parent;
    parent.Attach(Detach(), index);
    NotifyComponents(&Component::OnReordered);
}

bool SceneObject::IsWithin(const SceneObject& ancestor) const
{
    for (const SceneObject* object = this; object; object = object->m_Parent)
        if (object == &ancestor)
            return true;
    return false;
}

SceneObject* SceneObject::Find(std::string_view path) const
{
    const std::size_t slash = path.find('/');
    for (const auto& child : m_Children)
        if (child->m_Name == path.substr(0, slash)) {
            SceneObject* found = slash == std::string_view::npos ? child.get() : child->Find(path.substr(slash + 1));
            if (found)
                return found;
        }
    return nullptr;
}

void SceneObject::Attach(std::unique_ptr<SceneObject> child, std::size_t index)
{
    child->m_Parent = this;
    m_Children.insert(m_Children.begin() + std::min(index, m_Children.size()), std::move(child));
}

std::unique_ptr<SceneObject> SceneObject::Detach()
{
    auto& siblings = m_Parent->m_Children;
    const auto place = siblings.begin() + SiblingIndex();
    std::unique_ptr<SceneObject> self = std::move(*place);
    siblings.erase(place);
    return self;
}

// Transform

void SceneObject::MarkTransformDirty()
{
    if (m_TransformDirty)
        return; // Its descendants are already dirty too.
    m_TransformDirty = true;
    for (const auto& child : m_Children)
        child->MarkTransformDirty();
}

void SceneObject::NotifyComponents(void (Component::*hook)())
{
    if (m_World)
        for (std::size_t i = 0; i < m_Components.size(); ++i)
            Guard(*m_Components[i], [&] { (m_Components[i].get()->*hook)(); });
}

void SceneObject::Position(Vec3 position)
{
    if (position == m_Position)
        return;
    m_Position = position;
    MarkTransformDirty();
    NotifyComponents(&Component::OnMoved);
}

void SceneObject::Rotation(const Quat& rotation)
{
    m_Rotation = rotation;
    m_Euler = ToEuler(rotation);
    MarkTransformDirty();
    NotifyComponents(&Component::OnMoved);
}

void SceneObject::Euler(Vec3 degrees)
{
    if (degrees == m_Euler)
        return;
    m_Euler = degrees;
    m_Rotation = FromEuler(degrees);
    MarkTransformDirty();
    NotifyComponents(&Component::OnMoved);
}

void SceneObject::Scale(Vec3 scale)
{
    if (scale == m_Scale)
        return;
    m_Scale = scale;
    MarkTransformDirty();
    NotifyComponents(&Component::OnMoved);
}

const Mat4& SceneObject::ToWorld() const
{
    if (m_TransformDirty) {
        const Mat4 local = Compose(m_Position, m_Rotation, m_Scale);
        m_ToWorld = m_Parent ? m_Parent->ToWorld() * local : local;
        m_TransformDirty = false;
    }
    return m_ToWorld;
}

void SceneObject::WorldPosition(Vec3 position)
{
    Position(m_Parent ? Vec3(glm::inverse(m_Parent->ToWorld()) * Vec4(position, 1)) : position);
}

Quat SceneObject::WorldRotation() const { return m_Parent ? m_Parent->WorldRotation() * m_Rotation : m_Rotation; }

// Components

Component& SceneObject::Add(const ComponentType& type)
{
    static std::uint64_t order = 0;
    std::unique_ptr<Component> component = type.Create();
    component->m_Object = this;
    component->m_Type = &type;
    component->m_Order = ++order;
    m_Components.push_back(std::move(component));
    Component& added = *m_Components.back();
    if (m_ActiveInTree)
        m_World->Begin({added});
    return added;
}

Component* SceneObject::Get(const ComponentType& type) const
{
    for (const auto& component : m_Components)
        if (component->m_Type == &type)
            return component.get();
    return nullptr;
}

// Cloning

std::unique_ptr<SceneObject> SceneObject::Clone(const SceneObject& original)
{
    std::unique_ptr<SceneObject> copy(new SceneObject(original.m_Name));
    CopyScope scope;
    CloneTree(original, *copy, scope);
    CopyFields(original, *copy);
    return copy;
}

void SceneObject::CloneTree(const SceneObject& original, SceneObject& copy, CopyScope& scope)
{
    scope.Pair(const_cast<SceneObject&>(original), copy);
    for (const auto& component : original.m_Components) {
        Component& added = copy.Add(*component->m_Type);
        added.m_Enabled = component->m_Enabled;
        scope.Pair(*component, added);
    }
    for (const auto& child : original.m_Children) {
        copy.Attach(std::unique_ptr<SceneObject>(new SceneObject(child->m_Name)), copy.m_Children.size());
        CloneTree(*child, *copy.m_Children.back(), scope);
    }
}

void SceneObject::CopyFields(const SceneObject& original, SceneObject& copy)
{
    copy.m_Active = original.m_Active;
    copy.m_Layer = original.m_Layer;
    copy.m_Position = original.m_Position;
    copy.m_Rotation = original.m_Rotation;
    copy.m_Euler = original.m_Euler;
    copy.m_Scale = original.m_Scale;
    for (std::size_t i = 0; i < original.m_Components.size(); ++i) {
        Component& from = *original.m_Components[i];
        Component& to = *copy.m_Components[i];
        for (const auto& field : from.m_Type->Fields().Fields())
            field->Copy(from.m_Type->Address(from), to.m_Type->Address(to));
    }
    for (std::size_t i = 0; i < original.m_Children.size(); ++i)
        CopyFields(*original.m_Children[i], *copy.m_Children[i]);
}

SceneObject& Instantiate(const SceneObject& original, SceneObject* parent)
{
    return World::Current().Enter(SceneObject::Clone(original), parent);
}

SceneObject& Instantiate(const Template& original, SceneObject* parent) { return Instantiate(original.Root(), parent); }

void Destroy(SceneObject* object)
{
    if (object)
        object->m_World->m_ObjectsToDestroy.push_back(object);
}

void Destroy(Component* component)
{
    if (component)
        component->Object().m_World->m_ComponentsToDestroy.push_back(component);
}

void SetActive(const Ref<SceneObject>& object, bool active)
{
    if (SceneObject* target = object.Get())
        target->Active(active);
}
