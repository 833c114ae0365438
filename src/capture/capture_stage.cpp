#include "capture/capture_stage.h"

#include "capture/ar/ar_mode.h"
#include "engine/effects/spawn_pool.h"
#include "kit/layers.h"
#include "kit/tools/scene_tools.h"

REGISTER_COMPONENT(CaptureStage, "CaptureStage");
REGISTER_COMPONENT(KSPreInstantiateEffect, "PreInstantiate");

SceneObject& CaptureStage::Spawn(const Asset<Template>& original, Vec3 position, const Quat& rotation) const
{
    SceneObject& object = SpawnPool::Current().Spawn(original, position, rotation, ProjectilRoot.Get());
    KSCoreTools::SetLayer(object, KSGlobalDefine::LAYER_CAPTURE_BATTLE);
    return object;
}

void CaptureStage::PlayEffect(const Asset<Template>& effect, Vec3 position, const Quat& rotation, float scale) const
{
    constexpr float SoundSeconds = 0.8f; // An effect's sound may outlast its particles.
    if (!effect)
        return;
    SceneObject& object = Spawn(effect, position, rotation);
    object.Scale(object.Scale() * scale);
    KSCoreTools::GetAddComponent<AutoDespawn>(object).After = SoundSeconds;
}

void KSPreInstantiateEffect::PreCreateFromCache() const
{
    for (const Cache& cache : m_Caches)
        if (cache.Prefab)
            SpawnPool::Current().Prewarm(cache.Prefab, cache.Times);
}
