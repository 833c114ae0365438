/*
 * Holds small components that don't depend on each other. The shake runs as a timed state: Shake
 * stores the resting position and the end time, and OnUpdate jitters around that position,
 * restores it and then calls back. The others keep an animation running or apply a setting when
 * they are enabled.
 */
#include "battle/components/scene_helpers.h"

#include "engine/animation/animator.h"
#include "engine/core/clock.h"
#include "engine/graphics/drawing.h"
#include "engine/graphics/screen.h"
#include "kit/chance.h"

REGISTER_COMPONENT(KSShakeEffect, "ShakeEffect");
REGISTER_COMPONENT(KSIKPlayAnimation, "RepeatAnimation");
REGISTER_COMPONENT(SceneObjectActivator, "ObjectActivator");
REGISTER_COMPONENT(CameraFOVSelector, "FieldOfViewSelector");

void KSShakeEffect::Shake(float intensity, float time, std::function<void()> callback)
{
    // A second call is dropped along with its callback; it would otherwise take a jittered
    // position for the resting one.
    if (std::exchange(m_IsShaking, true))
        return;
    m_Intensity = intensity;
    m_EndTime = Time::Now() + time;
    m_SourcePos = Object().Position();
    m_Callback = std::move(callback);
}

void KSShakeEffect::OnFirstFrame()
{
    if (m_IsPlayOnAwake)
        Shake(m_Intensity, m_Time);
}

void KSShakeEffect::OnUpdate()
{
    if (!m_IsShaking)
        return;
    if (Time::Now() < m_EndTime) {
        const auto offset = [this] { return Chance::Between(-m_Intensity, m_Intensity); };
        // The offset is added to the resting position, not to the last one, so the object can't
        // drift away.
        return Object().Position(m_SourcePos + Vec3(offset(), offset(), offset()));
    }
    Object().Position(m_SourcePos);
    m_IsShaking = false;
    // The state is cleared before the call, so the callback may start another shake.
    if (const auto callback = std::exchange(m_Callback, nullptr))
        callback();
}

void KSIKPlayAnimation::OnUpdate()
{
    Animator* const animator = Object().Get<Animator>();
    if (animator && animator->States().Find(m_AnimationName) && !animator->Playing(m_AnimationName))
        animator->Play(m_AnimationName);
}

void CameraFOVSelector::OnEnable()
{
    const Vec2 screen = Screen::Size();
    // A screen of 1080 by 2400 has a ratio of 0.45 and gets the long value; 1080 by 1920 is
    // exactly 9:16 and gets the other.
    Object().Get<Camera>()->FieldOfView = screen.x / screen.y < 9.0f / 16 ? m_LongFOV : m_FatFOV;
}
