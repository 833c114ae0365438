// The scene graph. An object owns its components and its children; sibling order is the draw and hit-test order.
#pragma once

#include "engine/core/component.h"

class Template;

class SceneObject final : public EngineObject
{
public:
    static void Describe(auto& type)
    {
        type.Property("active", &SceneObject::Active, &SceneObject::Active);
        type.Property("layer", &SceneObject::Layer, &SceneObject::Layer);
        type.Property("position", &SceneObject::Position, &SceneObject::Position);
        type.Property("rotation", &SceneObject::Euler, &SceneObject::Euler);
        type.Property("scale", &SceneObject::Scale, &SceneObject::Scale);
    }

    ~SceneObject() override;

    const std::string& Name() const { return m_Name; }
    void Name(std::string name) { m_Name = std::move(name); }

    // The object's own flag. Activating runs the pending life cycle hooks before it returns.
    bool Active() const { return m_Active; }
    void Active(bool active);
    bool ActiveInTree() const { return m_ActiveInTree; }

    // 0 to 31, for the layer masks of cameras and raycasts.
    int Layer() const { return m_Layer; }
    void Layer(int layer) { m_Layer = layer; }

    // Hierarchy

    SceneObject* Parent() const; // Null for a root object.
    void Parent(SceneObject* parent, bool keepWorldPlace = false);
    std::size_t ChildCount() const { return m_Children.size(); }
    SceneObject& Child(std::size_t index) const { return *m_Children[index]; }
    std::size_t SiblingIndex() const;
    void SiblingIndex(std::size_t index);             // Clamped to the last index.
    bool IsWithin(const SceneObject& ancestor) const; // True for the object itself.

    // By path ("Panel/Title"), inactive ones included; null when there is no such object.
    SceneObject* Find(std::string_view path) const;

    // Local transform

    Vec3 Position() const { return m_Position; }
    void Position(Vec3 position);
    const Quat& Rotation() const { return m_Rotation; }
    void Rotation(const Quat& rotation);
    Vec3 Euler() const { return m_Euler; }
    void Euler(Vec3 degrees);
    Vec3 Scale() const { return m_Scale; }
    void Scale(Vec3 scale);

    const Mat4& ToWorld() const;
    Vec3 WorldPosition() const { return ToWorld()[3]; }
    void WorldPosition(Vec3 position);
    Quat WorldRotation() const;

    // Components

    template <class T> T& Add() { return static_cast<T&>(Add(ComponentType::Of<T>())); }
    Component& Add(const ComponentType& type);
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_Components; }

    Component* Get(const ComponentType& type) const; // The first of exactly this class.

    // The first component that is a T: a component class, or an interface that components implement.
    template <class T> T* Get() const
    {
        for (const auto& component : m_Components)
            if (T* found = dynamic_cast<T*>(component.get()))
                return found;
        return nullptr;
    }
    template <class T> T* GetInParents() const // Includes the object itself.
    {
        for (const SceneObject* object = this; object; object = object->m_Parent)
            if (T* found = object->Get<T>())
                return found;
        return nullptr;
    }
    template <class T> std::vector<T*> GetInChildren(bool inactiveToo = false) const // Includes the object itself.
    {
        std::vector<T*> found;
        Collect(found, inactiveToo);
        return found;
    }

private:
    friend class Component;
    friend class World;
    friend class TemplateBuilder;
    friend SceneObject& Instantiate(const SceneObject& original, SceneObject* parent);
    friend void Destroy(SceneObject* object);
    friend void Destroy(Component* component);

    explicit SceneObject(std::string name) : m_Name(std::move(name)) {}

    static std::unique_ptr<SceneObject> Clone(const SceneObject& original);
    static void CloneTree(const SceneObject& original, SceneObject& copy, CopyScope& scope);
    static void CopyFields(const SceneObject& original, SceneObject& copy);
    void Attach(std::unique_ptr<SceneObject> child, std::size_t index);
    std::unique_ptr<SceneObject> Detach();
    void RefreshActive();
    void MarkTransformDirty();
    void NotifyComponents(void (Component::*hook)());

    template <class T> void Collect(std::vector<T*>& found, bool inactiveToo) const
    {
        for (const auto& component : m_Components)
            if (T* match = dynamic_cast<T*>(component.get()))
                found.push_back(match);
        for (const auto& child : m_Children)
            if (inactiveToo || child->m_Active)
                child->Collect(found, inactiveToo);
    }

    std::string m_Name;
    SceneObject* m_Parent = nullptr; // Owns this object. The world's hidden root has none, nor has a template.
    World* m_World = nullptr;
    std::vector<std::unique_ptr<SceneObject>> m_Children;
    std::vector<std::unique_ptr<Component>> m_Components;
    bool m_Active = true;
    bool m_ActiveInTree = false;
    bool m_Ended = false; // Destroyed; can't be activated again.
    int m_Layer = 0;

    Vec3 m_Position{0, 0, 0};
    Quat m_Rotation{1, 0, 0, 0};
    Vec3 m_Euler{0, 0, 0};
    Vec3 m_Scale{1, 1, 1};
    mutable Mat4 m_ToWorld{1};
    mutable bool m_TransformDirty = true;
};

// Builds the whole tree under the parent (null: at the world's root), resolves its references, and runs the creation
// hooks of what is active, parents first, before it returns.
SceneObject& Instantiate(const Template& original, SceneObject* parent = nullptr);
SceneObject& Instantiate(const SceneObject& original, SceneObject* parent = nullptr);

// Deferred: the object and its descendants stay usable until the end of the frame.
void Destroy(SceneObject* object);
void Destroy(Component* component);

// These skip an unset reference, so that code needs no null checks for optional parts.
void SetActive(const Ref<SceneObject>& object, bool active);
template <class T> void SetActive(const Ref<T>& component, bool active)
{
    if (T* target = component.Get())
        target->Object().Active(active);
}
