// The 3D side of an encounter: the template capture/stage. It is a root object, not on the module's canvas.
#pragma once

#include "engine/core/assets/templates.h"
#include "engine/graphics/drawing.h"
#include "engine/physics/collider.h"

class KSARManager;

class CaptureStage final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("SceneRoot", &CaptureStage::SceneRoot);
        type.Field("AlienRoot", &CaptureStage::AlienRoot);
        type.Field("ProjectileRoot", &CaptureStage::ProjectilRoot);
        type.Field("GunRoot", &CaptureStage::GunRoot);
        type.Field("Camera", &CaptureStage::CaptureCamera);
        type.Field("AgentCollider", &CaptureStage::AgentCollider);
        type.Field("AR", &CaptureStage::ARManager);
    }

    Ref<SceneObject> SceneRoot, AlienRoot, ProjectilRoot, GunRoot;
    Ref<Camera> CaptureCamera; // Its object is inactive in AR mode.
    Ref<Collider> AgentCollider;
    Ref<KSARManager> ARManager;

    // From the spawn pool, for the encounter's cameras.
    SceneObject& Spawn(const Asset<Template>& original, Vec3 position, const Quat& rotation = {1, 0, 0, 0}) const;
    // The same for an effect, which returns to the pool when it has played. Skips an unset one.
    void PlayEffect(const Asset<Template>& effect, Vec3 position, const Quat& rotation = {1, 0, 0, 0},
                    float scale = 1) const;
};

// Fills the spawn pool ahead of the fight, so that the first shots create no objects.
class KSPreInstantiateEffect final : public Component
{
public:
    struct Cache
    {
        static void Describe(auto& type)
        {
            type.Field("Template", &Cache::Prefab);
            type.Field("Times", &Cache::Times);
        }
        Asset<Template> Prefab;
        int Times = 1;
    };

    static void Describe(auto& type) { type.Field("Caches", &KSPreInstantiateEffect::m_Caches); }

    void Add(Cache cache) { m_Caches.push_back(std::move(cache)); }
    void PreCreateFromCache() const;

private:
    std::vector<Cache> m_Caches;
};
