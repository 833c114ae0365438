#include "engine/effects/camera_shake.h"

#include "engine/core/clock.h"
#include "engine/core/scene_object.h"
#include "engine/graphics/drawing.h"

#include <glm/trigonometric.hpp>

REGISTER_COMPONENT(CameraShake, "CameraShake");

void CameraShake::OnLateUpdate()
{
    if (!Shaking())
        return;
    m_Left -= Time::Delta();
    Apply();
}

void CameraShake::OnDisable()
{
    m_Left = 0;
    Apply();
}

void CameraShake::Apply()
{
    Camera* camera = Object().Get<Camera>();
    if (!camera)
        return;
    // Each axis oscillates at a different frequency, so that the pattern doesn't repeat.
    const float strength = Shaking() && Duration > 0 ? m_Left / Duration : 0;
    const float phase = glm::radians((Duration - m_Left) * Frequency * 360);
    const Vec3 swing = glm::sin(Vec3(1, 1.37f, 0.79f) * phase) * strength * strength;
    camera->ViewOffset =
        Compose(Vec3(swing.x, swing.y, 0) * Distance, FromEuler(Vec3(swing.y, swing.x, swing.z) * Angle), Vec3(1));
}
