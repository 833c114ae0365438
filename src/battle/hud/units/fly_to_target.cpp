#include "battle/hud/units/fly_to_target.h"

#include "engine/core/clock.h"
#include "kit/chance.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>

REGISTER_COMPONENT(KSFlyToTarget, "FlyToTarget");

namespace {

Vec3 DirectionOrZero(Vec3 way) { return way == Vec3(0) ? way : glm::normalize(way); }

} // namespace

void KSFlyToTarget::SetTarget(Ref<SceneObject> target)
{
    if (target)
        m_Target = target;
}

void KSFlyToTarget::Fly()
{
    if (!m_Target)
        return;
    m_CurrentFlySpeed = m_FlySpeed * Chance::Between(0.95f, 1.05f);
    m_Blend = 0;
    m_InitialDir = FromEuler({0, 0, Chance::Between(120.0f, 240.0f)}) *
                   DirectionOrZero(m_Target->Position() - Object().Position());
    Enabled(true);
}

void KSFlyToTarget::OnUpdate()
{
    if (!m_Target)
        return;
    const Vec3 way = m_Target->Position() - Object().Position();
    m_Blend = std::min(m_Blend + m_RotateSpeed * Time::Delta(), 1.0f);
    const Vec3 heading = glm::mix(m_InitialDir, DirectionOrZero(way), m_Blend);
    const float speed = m_CurrentFlySpeed + (m_Blend >= 1 ? glm::length(way) : 0);
    Object().Position(Object().Position() + heading * speed * Time::Delta());
    if (m_IsOrientDir && heading != Vec3(0))
        Orient(glm::normalize(heading));

    const Vec3 wayLeft = m_Target->Position() - Object().Position();
    const bool hasPassed = glm::dot(way, wayLeft) <= 0;
    if (m_IsAutoDestroy && (glm::length(wayLeft) <= m_DestroyMinDistance || hasPassed))
        Destroy(&Object());
}

void KSFlyToTarget::Orient(Vec3 heading)
{
    static const Vec3 Axes[] = {{0, 1, 0}, {1, 0, 0}, {0, 0, 1}, {0, -1, 0}, {-1, 0, 0}, {0, 0, -1}};
    Object().Rotation(Quat(Axes[static_cast<int>(m_OrientType)], heading));
}
