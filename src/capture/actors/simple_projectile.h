// Simple projectiles for trying out the tuning record's values. The shipped game doesn't use them:
// the encounter shoots KSProjectilFix.
#pragma once

#include "engine/audio/sound.h"
#include "engine/effects/spawn_pool.h"
#include "engine/physics/collider.h"

// Moved by its Rigidbody. Deals the tuning record's damage to the first weak spot or agent that it touches.
class KSProjectil final : public Component, public OnContact, public OnPooled
{
public:
    static void Describe(auto& type)
    {
        type.Field("Speed", &KSProjectil::m_Speed);
        type.Field("Lifetime", &KSProjectil::m_Lifetime);
        type.Field("Burst", &KSProjectil::m_Explosion);
        type.Field("HitSound", &KSProjectil::m_HitClip);
        type.Field("HitAgentSound", &KSProjectil::m_HitAgentClip);
    }

    void GoTo(const SceneObject& target, bool fromAgent);

    void Spawned() override;
    void OnUpdate() override;
    void ContactBegin(const Contact& contact) override;

private:
    void Explode(Vec3 position);

    float m_Speed = 10, m_Lifetime = 3;
    Asset<Template> m_Explosion;
    Asset<Sound> m_HitClip, m_HitAgentClip;
    float m_LifeTimer = 0;
    bool m_IsDeflected = false; // It has stopped, and ends without a burst.
};

// Destroys every collider that its trigger touches, and itself after three seconds.
class KSBullet final : public Component, public OnTrigger
{
public:
    void OnFirstFrame() override { StartTask(CoExpire()); }
    void TriggerEnter(Collider& other) override { Destroy(&other); }

private:
    Routine CoExpire();
};
