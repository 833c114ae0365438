#include "engine/effects/spawn_pool.h"

#include "engine/core/handlers.h"
#include "engine/effects/particle_system.h"

#include <glm/gtc/quaternion.hpp>

REGISTER_SYSTEM(SpawnPool);
REGISTER_COMPONENT(AutoDespawn, "AutoDespawn");

SceneObject& SpawnPool::Storage()
{
    if (!m_Storage) {
        m_Storage = World::Current().Create("SpawnPool");
        m_Storage->Active(false);
    }
    return *m_Storage;
}

SpawnPool::Instance& SpawnPool::Make(const Asset<Template>& original)
{
    std::vector<Instance>& instances = m_Instances[original];
    instances.push_back({Instantiate(*original, &Storage())});
    return instances.back();
}

SceneObject& SpawnPool::Spawn(const Asset<Template>& original, Vec3 position, const Quat& rotation, SceneObject* parent)
{
    std::vector<Instance>& instances = m_Instances[original];
    const auto free = std::ranges::find_if(
        instances, [](const Instance& instance) { return instance.Object && instance.Now == Instance::State::Free; });
    Instance& instance = free != instances.end() ? *free : Make(original);
    instance.Now = Instance::State::InUse;

    SceneObject& object = *instance.Object;
    object.Active(false);
    object.Parent(parent);
    object.Scale(original->Root().Scale());
    object.WorldPosition(position);
    object.Rotation(parent ? glm::conjugate(parent->WorldRotation()) * rotation : rotation);
    object.Active(true);
    CallHandlers<OnPooled>(object, [](OnPooled& handler) { handler.Spawned(); });
    return object;
}

void SpawnPool::Despawn(SceneObject& object)
{
    for (auto& [original, instances] : m_Instances)
        for (Instance& instance : instances) {
            if (instance.Object.Get() != &object)
                continue;
            if (instance.Now == Instance::State::InUse) {
                instance.Now = Instance::State::Returned;
                CallHandlers<OnPooled>(object, [](OnPooled& handler) { handler.Despawned(); });
                object.Active(false);
                object.Parent(&Storage());
            }
            return;
        }
    Destroy(&object);
}

void SpawnPool::Prewarm(const Asset<Template>& original, int count)
{
    for (auto free = std::ranges::count(m_Instances[original], Instance::State::Free, &Instance::Now); free < count;
         ++free)
        Make(original);
}

void SpawnPool::Clear()
{
    for (const auto& [original, instances] : std::exchange(m_Instances, {}))
        for (const Instance& instance : instances)
            Destroy(instance.Object.Get());
}

void SpawnPool::Frame()
{
    for (auto& [original, instances] : m_Instances) {
        // Destroyed with its parent.
        std::erase_if(instances, [](const Instance& instance) { return !instance.Object; });
        for (Instance& instance : instances)
            if (instance.Now == Instance::State::Returned)
                instance.Now = Instance::State::Free;
    }
}

void AutoDespawn::OnUpdate()
{
    m_Age += Time::Delta();
    if (m_Age >= After && !ParticlesPlaying(Object()))
        SpawnPool::Current().Despawn(Object());
}
