/*
 * Computes the aim mark's place from the time since m_StartTime, so restarting or rewinding the
 * swing only means moving that time.
 */
#include "capture/actors/crosshair.h"

#include "engine/core/clock.h"

#include <glm/common.hpp>

REGISTER_COMPONENT(KSCrosshair, "Crosshair");

void KSCrosshair::OnCreate()
{
    m_RestPosition = Object().Position();
    m_StartTime = Time::Now();
}

void KSCrosshair::Change(float& setting, float value)
{
    // Setting the same value again doesn't disturb the swing.
    if (std::exchange(setting, value) != value)
        m_StartTime = Time::Now();
}

void KSCrosshair::GoBack(float seconds)
{
    m_StartTime += seconds;
    // Applied at once, so the position is right before the next frame.
    OnUpdate();
}

void KSCrosshair::OnUpdate()
{
    const double swings = m_Duration > 0 ? (Time::Now() - m_StartTime) / m_Duration : 0;
    Object().Position(
        glm::mix(m_RestPosition + m_From * m_Move, m_To * m_Move, Eased(m_Ease, FractionOf(swings, true))));
}
