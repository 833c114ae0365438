// An object pool for short-lived objects: projectiles, muzzle flashes, bursts.
//
//   SceneObject& shot = SpawnPool::Current().Spawn(m_Shot, muzzle.WorldPosition(), muzzle.WorldRotation(), root);
//   SpawnPool::Current().Despawn(shot);
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/core/world.h"

#include <map>

// A recycled object keeps its fields: this is where it resets them. It is active during both calls.
struct OnPooled
{
    virtual ~OnPooled() = default;
    virtual void Spawned() = 0;
    virtual void Despawned() {}
};

class SpawnPool final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Destruction;

    static SpawnPool& Current() { return World::Current().Get<SpawnPool>(); }

    // A free instance or a new one, placed in the world before it becomes active.
    SceneObject& Spawn(const Asset<Template>& original, Vec3 position, const Quat& rotation = {1, 0, 0, 0},
                       SceneObject* parent = nullptr);
    // Deactivates it; it can be reused from the next frame on. An object that isn't from the pool is destroyed.
    void Despawn(SceneObject& object);

    // Creates instances ahead of time, until that many are free.
    void Prewarm(const Asset<Template>& original, int count);
    // Destroys all instances, those in use too.
    void Clear();

    void Frame() override;

private:
    struct Instance
    {
        enum class State
        {
            Free,
            InUse,
            Returned // The caller of Despawn() may still be running its code.
        };
        Ref<SceneObject> Object;
        State Now = State::Free;
    };
    SceneObject& Storage();
    Instance& Make(const Asset<Template>& original);

    std::map<Asset<Template>, std::vector<Instance>> m_Instances;
    Ref<SceneObject> m_Storage; // The inactive parent of the free instances.
};

// Despawns its object when its particles have ended, and no sooner than After seconds.
class AutoDespawn final : public Component
{
public:
    static void Describe(auto& type) { type.Field("After", &AutoDespawn::After); }

    float After = 0;

    void OnEnable() override { m_Age = 0; }
    void OnUpdate() override;

private:
    float m_Age = 0;
};
