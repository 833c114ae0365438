/*
 * Flies a pooled projectile in a straight line until a tagged collider or the end of its lifetime
 * stops it. GoTo sets the velocity once, ContactBegin deals the damage, and Explode returns the
 * object to the pool.
 */
#include "capture/actors/simple_projectile.h"

#include "capture/actors/alien.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "capture/testers/my_debugger.h"
#include "engine/core/vectors.h"
#include "engine/effects/camera_shake.h"
#include "kit/content_names.h"

REGISTER_COMPONENT(KSProjectil, "TuningProjectile");
REGISTER_COMPONENT(KSBullet, "Bullet");

void KSProjectil::GoTo(const SceneObject& target, bool fromAgent)
{
    // The direction is taken from where the target is now, so a target that moves on can be
    // missed.
    const float speed = fromAgent ? MYDebugger::Save().BulletSpeed : m_Speed;
    Object().Get<Rigidbody>()->Velocity = Normalized(target.WorldPosition() - Object().WorldPosition()) * speed;
}

void KSProjectil::Spawned()
{
    m_LifeTimer = 0;
    // A deflected projectile goes back to the pool frozen and flagged; without this reset its next
    // flight would start that way.
    Object().Get<Rigidbody>()->Kinematic = m_IsDeflected = false;
}

void KSProjectil::OnUpdate()
{
    m_LifeTimer += Time::Delta();
    if (m_LifeTimer >= m_Lifetime)
        Explode(Object().WorldPosition());
}

void KSProjectil::ContactBegin(const Contact& contact)
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    if (contact.Other.Tag == KSGlobalDefine::TAG_AGENT_COLLIDER) {
        world.Avatar().AddHP(-MYDebugger::Save().AlienDamage);
        world.ActiveCamera().Object().Get<CameraShake>()->Shake();
        Explode(contact.Point);
        AudioManager::PlaySound(m_HitAgentClip);
    } else if (contact.Other.Tag == KSGlobalDefine::TAG_WEAKNESS) {
        const KSWeakness::EType type = contact.Other.Object().Get<KSWeakness>()->WeaknessType;
        world.Target()->Hit(-MYDebugger::Save().AgentDamage, type);
        if (type == KSWeakness::EType::Deflected) {
            KSCaptureWorld::UI().PopHitFx(type, 0);
            // It stays where it struck while OnUpdate keeps counting; at the end of the lifetime
            // Explode skips the burst and just despawns it.
            Object().Get<Rigidbody>()->Kinematic = m_IsDeflected = true;
        } else {
            Explode(contact.Point);
            AudioManager::PlaySound(m_HitClip);
        }
    }
}

void KSProjectil::Explode(Vec3 position)
{
    if (!m_IsDeflected)
        KSCaptureWorld::Instance->Stage().PlayEffect(m_Explosion, position);
    SpawnPool::Current().Despawn(Object());
}

Routine KSBullet::CoExpire()
{
    co_await Seconds(3);
    Destroy(&Object());
}
