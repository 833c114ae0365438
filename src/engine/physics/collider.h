// Collider shapes, and the handler interfaces for contact callbacks.
#pragma once

#include "engine/core/scene_object.h"
#include "engine/physics/geometry.h"

class Collider : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Center", &Collider::Center);
        type.Field("Trigger", &Collider::Trigger);
        type.Field("Tag", &Collider::Tag);
    }

    Vec3 Center{0, 0, 0};
    bool Trigger = false; // Reports to OnTrigger handlers instead of OnContact.
    std::string Tag;      // Lets handlers identify what they hit.

    virtual Volume WorldVolume() const = 0;

    // Disables or re-enables contacts between these two. Rays aren't affected.
    void Ignore(Collider& other, bool ignore = true);
    bool Ignores(Collider& other) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnMoved() override;
    void OnFieldChanged() override { OnMoved(); }

private:
    std::vector<Ref<Collider>> m_Ignored;
};

class SphereCollider final : public Collider
{
public:
    static void Describe(auto& type)
    {
        Collider::Describe(type);
        type.Field("Radius", &SphereCollider::Radius);
    }

    float Radius = 0.5f; // Scales with the object's largest scale.

    Volume WorldVolume() const override;
};

class BoxCollider final : public Collider
{
public:
    static void Describe(auto& type)
    {
        Collider::Describe(type);
        type.Field("Size", &BoxCollider::Size);
    }

    Vec3 Size{1, 1, 1};

    Volume WorldVolume() const override;
};

// A moving body: contacts are detected only if at least one of two colliders is on or below a body. Its movement is
// swept, whoever moved it, so that a fast projectile doesn't tunnel through thin objects. There is no collision
// response; the handlers decide what a contact means.
class Rigidbody final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Velocity", &Rigidbody::Velocity);
        type.Field("Gravity", &Rigidbody::Gravity);
        type.Field("Kinematic", &Rigidbody::Kinematic);
    }

    Vec3 Velocity{0, 0, 0}; // In world space, per second.
    Vec3 Gravity{0, 0, 0};
    bool Kinematic = false; // Velocity and gravity don't move it.

    // Its last move was a teleport, and isn't swept.
    void Teleported() { m_SweptTo.reset(); }

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Physics;
    std::optional<Vec3> m_SweptTo;
};

// Handlers. Those on a collider's own object and on its body's object are called.

struct Contact
{
    Collider& Own;
    Collider& Other;
    Vec3 Point; // Where they first touched.
};

struct OnContact
{
    virtual ~OnContact() = default;
    virtual void ContactBegin(const Contact& contact) = 0;
    virtual void ContactEnd(Collider& /*other*/) {}
};
struct OnTrigger // Either of the two is a trigger.
{
    virtual ~OnTrigger() = default;
    virtual void TriggerEnter(Collider& other) = 0;
    virtual void TriggerExit(Collider& /*other*/) {}
};
struct OnFixedStep // Called on a body's object before each step's collision detection.
{
    virtual ~OnFixedStep() = default;
    virtual void FixedStep(float seconds) = 0;
};
