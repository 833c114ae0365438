/*
 * The target fires pooled shots at itself and reacts when they touch it, the rig turns input into
 * rotation and scale of its object, and the page owns the scene from OnEnable to OnDisable.
 * NextImageEffect searches that scene, so it needs the page to be enabled.
 */
#include "gallery/shooting_range.h"

#include "engine/core/vectors.h"
#include "engine/effects/spawn_pool.h"
#include "engine/ui/touches.h"

REGISTER_COMPONENT(ShootingRange, "ShootingRange");
REGISTER_COMPONENT(OrbitRig, "OrbitRig");
REGISTER_COMPONENT(RangePage, "RangePage");

void ShootingRange::Fire()
{
    constexpr float ShotSpeed = 18;
    const Vec3 from = m_Muzzle->WorldPosition();
    SceneObject& shot = SpawnPool::Current().Spawn(m_Shot, from, {1, 0, 0, 0}, Object().Parent());
    shot.Get<Rigidbody>()->Velocity = Normalized(Object().WorldPosition() - from) * ShotSpeed;
}

void ShootingRange::ContactBegin(const Contact& contact)
{
    SpawnPool::Current().Despawn(contact.Other.Object());
    SpawnPool::Current().Spawn(m_Burst, contact.Point, {1, 0, 0, 0}, Object().Parent());
    Object().Get<Animator>()->Play("Flinch");
    m_Shake->Shake();
}

void ShootingRange::Dissolve() { Object().Get<Animator>()->Play("Dissolve"); }

void OrbitRig::OnUpdate()
{
    constexpr float DegreesPerSecond = 90, DegreesPerPixel = 0.3f, ZoomPerNotch = 0.1f;
    const Input& input = World::Current().Get<Input>();
    const Touches& touches = Touches::Current();
    // Holding both keys cancels out, as each flag counts as 0 or 1.
    float turn = static_cast<float>(input.IsHeld('A') - input.IsHeld('D')) * DegreesPerSecond * Time::Delta();
    // The exponential makes notches multiply: one gives about 1.105, and one back undoes it
    // exactly.
    float zoom = std::exp(touches.Wheel() * ZoomPerNotch);
    if (const std::optional<Pinch> pinch = touches.GetPinch())
        zoom *= pinch->Scale;
    else if (!touches.All().empty() && !touches.All()[0].OverInterface)
        turn += touches.All()[0].Delta.x * DegreesPerPixel;
    Object().Euler(Object().Euler() + Vec3(0, turn, 0));
    // Zooming in shrinks the rig, which draws the camera closer: scale 1 at zoom 1.25 becomes 0.8.
    Object().Scale(Vec3(std::clamp(Object().Scale().x / zoom, 0.6f, 2.0f)));
}

void RangePage::OnEnable()
{
    SetActive(m_Backdrop, false);
    m_Shown = Instantiate(*m_Scene);
    m_Effect = 0;
    for (ImageEffect* effect : m_Shown->GetInChildren<ImageEffect>())
        effect->Enabled(false);
}

void RangePage::OnDisable()
{
    SetActive(m_Backdrop, true);
    Destroy(m_Shown.Get());
}

void RangePage::NextImageEffect()
{
    const std::vector<ImageEffect*> effects = m_Shown->GetInChildren<ImageEffect>();
    // 0 stands for no effect. With 3 effects the value runs 1, 2, 3, 0; without effects it stays
    // 0.
    m_Effect = (m_Effect + 1) % (effects.size() + 1);
    for (std::size_t i = 0; i < effects.size(); ++i)
        effects[i]->Enabled(i + 1 == m_Effect);
}
