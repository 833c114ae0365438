/*
 * Connects colliders and bodies to the current world's Physics. Colliders join and leave it as
 * they are enabled and disabled, and compute their shape in world space whenever it asks. Bodies
 * enter the list that it steps through.
 */
#include "engine/physics/collider.h"

#include "engine/core/vectors.h"
#include "engine/physics/physics.h"

REGISTER_COMPONENT(SphereCollider, "SphereCollider");
REGISTER_COMPONENT(BoxCollider, "BoxCollider");
REGISTER_COMPONENT(Rigidbody, "Rigidbody");

void Collider::Ignore(Collider& other, bool ignore)
{
    const auto set = [ignore](Collider& own, Collider& ignored) {
        // The old entry goes first, so ignoring twice leaves one entry; references to vanished
        // colliders are dropped along the way.
        std::erase_if(own.m_Ignored, [&](const Ref<Collider>& known) { return !known || known.Get() == &ignored; });
        if (ignore)
            own.m_Ignored.push_back(ignored);
    };
    set(*this, other);
    set(other, *this);
}

bool Collider::Ignores(Collider& other) const
{
    return std::ranges::find(m_Ignored, &other, &Ref<Collider>::Get) != m_Ignored.end();
}

void Collider::OnEnable() { Physics::Current().Add(*this); }
void Collider::OnDisable() { Physics::Current().Remove(*this); }

void Collider::OnMoved()
{
    if (Running())
        Physics::Current().Invalidate();
}

Volume SphereCollider::WorldVolume() const
{
    const Mat4& toWorld = Object().ToWorld();
    return {.Center = toWorld * Vec4(Center, 1), .Radius = Radius * MaxScale(toWorld)};
}

Volume BoxCollider::WorldVolume() const
{
    const Mat4& toWorld = Object().ToWorld();
    // The length of a matrix column is the scale along that local axis: a Size of 2 at scale 3
    // gives a half size of 3.
    const Vec3 scale(glm::length(toWorld[0]), glm::length(toWorld[1]), glm::length(toWorld[2]));
    return {toWorld * Vec4(Center, 1), Object().WorldRotation(), glm::abs(Size) * scale / 2.0f, 0};
}

void Rigidbody::OnEnable()
{
    // Movement from before it was enabled must not be swept.
    Teleported();
    Physics::Current().m_Bodies.push_back(this);
}

void Rigidbody::OnDisable()
{
    std::erase_if(Physics::Current().m_Bodies, [this](const Ref<Rigidbody>& body) { return body.Get() == this; });
}
