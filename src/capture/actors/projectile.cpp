/*
 * Flies a pooled projectile from either side and settles what it touches. Assign fixes the course,
 * and FixedStep places the projectile on it by its age. The agent is hit on contact, while a weak
 * spot only registers the touch with the alien, which later calls LateExplode on the projectile it
 * picks. Both ways end in Explode, as does running out of lifetime.
 */
#include "capture/actors/projectile.h"

#include "app/content/cast.h"
#include "capture/actors/alien.h"
#include "capture/actors/capture_damage.h"
#include "capture/capture_world.h"
#include "capture/hud/capture_hud.h"
#include "coreobjects/records/battle/skills.h"
#include "engine/core/vectors.h"
#include "engine/effects/camera_shake.h"
#include "kit/content_names.h"
#include "kit/tools/scene_tools.h"

#include <glm/gtc/quaternion.hpp>

REGISTER_COMPONENT(KSProjectilFix, "CaptureProjectile");

void KSProjectilFix::Assign(const SceneObject& target, int damage, std::int64_t skillID, Element element)
{
    // A reused projectile keeps its look as long as the element stays the same.
    if (std::exchange(m_Element, element) != element) {
        KSCoreTools::DestroyChildren(*m_Look);
        if (const Asset<Template> look = Cast::Projectile(element))
            KSCoreTools::SetLayer(Instantiate(*look, m_Look.Get()), Object().Layer());
    }
    const auto* const skill = CoreObjects::Skill::Resolve(skillID);
    const auto* const projectile = skill ? CoreObjects::Projectile::Resolve(skill->ProjectileID()) : nullptr;
    // Without a projectile record it still flies, at speed 1, but does no damage of its own.
    m_Damage = projectile ? damage : 0;
    m_Speed = projectile ? static_cast<float>(projectile->Speed()) : 1;
    m_StartPos = Object().WorldPosition();
    // Not normalized, since ArcPoint needs the distance as well.
    m_Direction = target.WorldPosition() - m_StartPos;
}

// Flight

void KSProjectilFix::FixedStep(float seconds)
{
    m_LifeTimer += seconds;
    if (m_LifeTimer >= m_Lifetime)
        return Explode(Object().WorldPosition());
    const bool isArc = m_ProjectileType == EProjectileType::Project;
    const Vec3 position =
        isArc ? ArcPoint(m_LifeTimer, 1) : m_StartPos + Normalized(m_Direction) * m_Speed * m_LifeTimer;
    // The stretch of 3 applies to the ground only, so the nose points flatter than the path really
    // runs.
    const Vec3 heading = isArc ? ArcPoint(m_LifeTimer + seconds, 3) - position : m_Direction;
    Object().WorldPosition(position);
    Object().Rotation(glm::quatLookAtLH(Normalized(heading, {0, 0, 1}), {0, 1, 0}));
}

// It is launched 10 degrees upwards and falls so as to arrive at the target's height. `reach` stretches it along the
// ground.
Vec3 KSProjectilFix::ArcPoint(float seconds, float reach) const
{
    constexpr float Rise = 0.17453294f;
    const Vec3 direction = Normalized(m_Direction);
    const float across = std::hypot(direction.x, direction.z) * m_Speed, up = Rise * m_Speed;
    // Speed and distance must not be 0, as both end up as divisors.
    const float arrival = glm::length(m_Direction) / m_Speed;
    // Solved so that the height at arrival is the target's. For a level target 10 away at speed 5,
    // arrival is 2, up about 0.87 and fall about -0.44: it is 0.44 high after one second and back
    // at 0 after two.
    const float fall = (m_Direction.y - up * arrival) / (arrival * arrival);
    const Vec3 ground = direction * (reach * across * seconds);
    return m_StartPos + Vec3(ground.x, up * seconds + fall * seconds * seconds, ground.z);
}

// Contacts

void KSProjectilFix::ContactBegin(const Contact& contact)
{
    // Contacts with other tags are ignored, and the projectile flies on.
    if (contact.Other.Tag == KSGlobalDefine::TAG_AGENT_COLLIDER) {
        HitAgent(contact.Other);
    } else if (contact.Other.Tag == KSGlobalDefine::TAG_WEAKNESS) {
        // Nothing explodes yet, because several projectiles may touch weak spots in the same step
        // and the alien settles only one.
        KSCaptureWorld::Instance->Target()->RegisterHit(contact.Other.Object().Get<KSWeakness>()->WeaknessType, *this);
        m_ContactPoint = contact.Point;
    }
}

void KSProjectilFix::LateExplode(KSWeakness::EType type)
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    const bool isDeflected = type == KSWeakness::EType::Deflected;
    // Hit returns early for a deflection, so its effect has to be shown here.
    if (isDeflected)
        KSCaptureWorld::UI().PopHitFx(type, 0);
    if (type == KSWeakness::EType::Critical)
        world.Stage().PlayEffect(m_CriticalBurst, m_ContactPoint, {1, 0, 0, 0}, m_BurstScale);
    Explode(m_ContactPoint);
    AudioManager::PlaySound(isDeflected ? m_DeflectClip : m_HitClip);
    KSAlien& alien = *world.Target();
    // ToAlien gives a positive amount and Hit expects a change, hence the minus. Hit applies the
    // weak spot: 120 on Good arrives as -60.
    alien.Hit(-CaptureDamage::ToAlien(*world.Avatar().WeaponCardData, alien.CardData(), m_Damage, alien.HPMax()), type);
}

void KSProjectilFix::HitAgent(const Collider& agent)
{
    KSCaptureWorld& world = *KSCaptureWorld::Instance;
    world.ActiveCamera().Object().Get<CameraShake>()->Shake();
    Explode(agent.Object().WorldPosition()); // Right in front of the camera.
    AudioManager::PlaySound(m_HitAgentClip);
    // The agent has no weak spots, so the matchup alone adjusts the damage.
    const int damage = CaptureDamage::ToAgent(*world.Avatar().WeaponCardData, world.TargetCard(), m_Damage);
    world.Avatar().AddHP(-damage);
    KSCaptureWorld::UI().PopAlienAttckYou(-damage);
}

void KSProjectilFix::Explode(Vec3 position)
{
    if (m_Element)
        KSCaptureWorld::Instance->Stage().PlayEffect(Cast::HitEffect(*m_Element), position, {1, 0, 0, 0}, m_BurstScale);
    // LateExplode and HitAgent still read the damage and a sound after this, so the despawn must
    // leave the fields intact.
    SpawnPool::Current().Despawn(Object());
}
