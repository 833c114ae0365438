// A projectile of either side, from the spawn pool: the agent's flies to the crosshair, the alien's to the camera.
#pragma once

#include "capture/actors/weak_spot.h"
#include "engine/audio/sound.h"
#include "engine/core/assets/templates.h"
#include "engine/effects/spawn_pool.h"
#include "engine/physics/collider.h"
#include "ui/unit_model.h"

class KSProjectilFix final : public Component, public OnFixedStep, public OnContact, public OnPooled
{
public:
    enum class EProjectileType
    {
        Line,
        Project // An arc.
    };
    friend EnumNames Names(EProjectileType) { return {"Line", "Project"}; }

    static void Describe(auto& type)
    {
        type.Field("Flight", &KSProjectilFix::m_ProjectileType);
        type.Field("Lifetime", &KSProjectilFix::m_Lifetime);
        type.Field("Look", &KSProjectilFix::m_Look);
        type.Field("BurstScale", &KSProjectilFix::m_BurstScale);
        type.Field("CriticalBurst", &KSProjectilFix::m_CriticalBurst);
        type.Field("HitSound", &KSProjectilFix::m_HitClip);
        type.Field("DeflectSound", &KSProjectilFix::m_DeflectClip);
        type.Field("HitAgentSound", &KSProjectilFix::m_HitAgentClip);
    }

    // Flies to where the target is now, at the speed of the skill's projectile. Without one it does no damage.
    void Assign(const SceneObject& target, int damage, std::int64_t skillID, Element element);

    // It has hit the alien at a weak spot of that type.
    void LateExplode(KSWeakness::EType type);

    void Spawned() override { m_LifeTimer = 0; }
    void FixedStep(float seconds) override;
    void ContactBegin(const Contact& contact) override;

private:
    Vec3 ArcPoint(float seconds, float reach) const;
    void HitAgent(const Collider& agent);
    void Explode(Vec3 position);

    EProjectileType m_ProjectileType = EProjectileType::Line;
    float m_Lifetime = 3;
    Ref<SceneObject> m_Look; // The parent of the element's projectile.
    float m_BurstScale = 1;
    Asset<Template> m_CriticalBurst;
    Asset<Sound> m_HitClip, m_DeflectClip, m_HitAgentClip;

    std::optional<Element> m_Element;
    int m_Damage = 0;
    float m_Speed = 1, m_LifeTimer = 0;
    Vec3 m_StartPos{0, 0, 0}, m_Direction{0, 0, 1}; // The full vector to the target.
    Vec3 m_ContactPoint{0, 0, 0};
};
