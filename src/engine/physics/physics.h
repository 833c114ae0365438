// Collision detection for what the player sees and touches: ray casts, and contacts of moving bodies in a fixed step.
// The battle's simulation doesn't use it.
//
//   - name: Shot
//     Rigidbody: { Velocity: [0, 0, 40] }
//     SphereCollider: { Radius: 0.1 }
//     Projectile: {}                      # a component that extends OnContact (collider.h)
#pragma once

#include "engine/core/world.h"
#include "engine/physics/bounds_tree.h"
#include "engine/physics/collider.h"

struct RaycastHit
{
    Ref<::Collider> Collider;
    Vec3 Point;
    float Distance;
};

class Physics final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Contacts;
    static constexpr float StepTime = 0.02f; // In seconds of game time.
    static constexpr std::uint32_t AllLayers = 0xffffffff;

    static Physics& Current() { return World::Current().Get<Physics>(); }

    // The nearest collider, triggers included, on the layers of the mask. A collider that contains the origin isn't
    // hit.
    std::optional<RaycastHit> Raycast(Vec3 origin, Vec3 direction, float maxDistance = 1e9f,
                                      std::uint32_t mask = AllLayers);

    // Queries refresh the colliders' positions once a frame, and after a collider's own object has moved. Call this
    // between moving a parent or resizing a collider and a query in the same frame.
    void Invalidate() { m_CheckedInFrame.reset(); }

    void Frame() override;

private:
    friend class Collider;
    friend class Rigidbody;

    struct Entry
    {
        Collider* Shape; // Unregisters itself.
        Volume Where;
    };
    struct Touch
    {
        Ref<Collider> Mover, Other;
        bool Trigger;
        Vec3 Point;
        float Distance; // Along the mover's sweep.

        bool SamePair(const Touch& touch) const;
    };

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void UpdateTree();
    void Step();
    void FindTouches(Rigidbody& body, std::vector<Touch>& touches);
    void Report(const std::vector<Touch>& touches);

    std::vector<Entry> m_Colliders;
    std::vector<Ref<Rigidbody>> m_Bodies;
    BoundsTree m_Tree;
    bool m_TreeDirty = false;
    std::optional<std::uint64_t> m_CheckedInFrame;
    std::vector<Touch> m_Touching;
    float m_Accumulator = 0; // The fixed-step accumulator: game time not yet stepped.
};
