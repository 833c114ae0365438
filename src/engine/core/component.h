// Components give a scene object its behaviour. Extend Component, describe what content may set, and register the
// class:
//
//   class Spinner : public Component
//   {
//   public:
//       static void Describe(auto& type) { type.Field("Speed", &Spinner::m_Speed); }
//       void OnUpdate() override;
//       ...
//   };
//   REGISTER_COMPONENT(Spinner, "Spinner"); // in the .cpp file
#pragma once

#include "base/unique_name.h"
#include "engine/core/reflection/fields.h"
#include "engine/core/routine.h"

class SceneObject;
class World;

class Component : public EngineObject
{
public:
    static void Describe(auto&) {}

    SceneObject& Object() const { return *m_Object; }
    const class ComponentType& Type() const { return *m_Type; }

    // A component runs while it is enabled and its object is active in the tree.
    bool Enabled() const { return m_Enabled; }
    void Enabled(bool enabled);
    bool Running() const { return m_Running; }

    // Starts a task of this component's own; its first step runs inside this call. The task stops when the object goes
    // inactive. Work that must survive that has a slot (KSObjectCoroutine).
    void StartTask(Routine routine);
    void StopTasks();

    // The life cycle, in this order. OnCreate runs before Instantiate() returns or, for an object that starts inactive,
    // at its first activation.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnFirstFrame() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    // A field was set from outside the class: by an animation or a tween.
    virtual void OnFieldChanged() {}

    // The object itself was moved, rotated or scaled; it was reparented or reordered among its siblings. Also called
    // while inactive.
    virtual void OnMoved() {}
    virtual void OnReordered() {}

protected:
    Component() = default;

private:
    friend class SceneObject;
    friend class World;

    enum class LifeStage
    {
        New,
        Creating, // OnCreate is running.
        Created,
        Ended // Destroyed; never runs again.
    };

    SceneObject* m_Object = nullptr; // Owns this component.
    const ComponentType* m_Type = nullptr;
    std::uint64_t m_Order = 0; // Creation order, which is the update order.
    bool m_Enabled = true;
    LifeStage m_Stage = LifeStage::New;
    bool m_Running = false;
    bool m_HadFirstFrame = false;
    std::vector<std::shared_ptr<class RoutineTask>> m_Tasks;
};

class ComponentType
{
public:
    const std::string& Name() const { return m_Name; }
    const Description& Fields() const { return *m_Fields; }
    std::unique_ptr<Component> Create() const { return m_Create(); }
    // The component's address as its described class.
    void* Address(Component& component) const { return m_Address(component); }
    bool Updates() const { return m_Updates; }
    bool UpdatesLate() const { return m_UpdatesLate; }

    // By the name in content; null when no such class is registered.
    static const ComponentType* Find(std::string_view name);
    static std::vector<const ComponentType*> All();

    template <class T> static const ComponentType& Of()
    {
        static ComponentType type = Make<T>();
        return type;
    }

private:
    template <class T> friend class RegisterComponent;

    template <class T> static ComponentType Make()
    {
        ComponentType type;
        type.m_Fields = &DescriptionFor<T>();
        type.m_Create = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
        type.m_Address = [](Component& component) -> void* { return static_cast<T*>(&component); };
        type.m_Updates = !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()>;
        type.m_UpdatesLate = !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>;
        return type;
    }
    void Register(std::string name);

    std::string m_Name;
    const Description* m_Fields = nullptr;
    std::unique_ptr<Component> (*m_Create)() = nullptr;
    void* (*m_Address)(Component&) = nullptr;
    bool m_Updates = false;
    bool m_UpdatesLate = false;
};

template <class T> class RegisterComponent
{
public:
    explicit RegisterComponent(std::string name)
    {
        const_cast<ComponentType&>(ComponentType::Of<T>()).Register(std::move(name));
    }
};

// Registers a component class for content under this name.
#define REGISTER_COMPONENT(Class, name) static const RegisterComponent<Class> UNIQUE_NAME(s_Registered)(name)
