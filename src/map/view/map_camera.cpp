#include "map/view/map_camera.h"

#include "engine/graphics/drawing.h"
#include "engine/graphics/screen.h"
#include "engine/ui/physics_raycaster.h"
#include "engine/ui/touches.h"
#include "map/location/gps_interface.h"
#include "map/map_access.h"

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

REGISTER_COMPONENT(KSCameraController, "OrbitCamera");

void KSCameraController::OnCreate()
{
    m_PhysicsEventMask = Object().Get<PhysicsRaycaster>()->EventMask;
    ForceUpdateCamera();
}

void KSCameraController::OnLateUpdate()
{
    if (KSMapsExt::GpsInterface().LockGps)
        return;
    Turn();
    Zoom();
    ForceUpdateCamera();
}

void KSCameraController::Turn()
{
    const std::vector<Touch>& touches = Touches::Current().All();
    const bool isOnMap = !touches.empty() && !touches[0].OverInterface;
    m_Dragged = isOnMap ? m_Dragged + glm::length(touches[0].Delta) : 0;
    // A drag or a pinch cancels the tap; slight finger jitter doesn't.
    const bool isDragging = m_Dragged > Screen::Size().y / 100 || touches.size() > 1;
    Object().Get<PhysicsRaycaster>()->EventMask = isDragging ? 0 : m_PhysicsEventMask;

    if (m_AutoOrbit) {
        CurrentAngle += m_OrbitSpeed;
    } else if (const auto heading = KSMapsExt::GpsInterface().TrueHeading(); m_RotateWithHeading && heading) {
        CurrentAngle = *heading;
    } else if (isOnMap && touches.size() == 1 && !touches[0].Began) {
        const Vec2 screen = Screen::Size();
        const Vec2 pivot = Object().Get<Camera>()->PointOf(m_Target->WorldPosition(), screen.x / screen.y) * screen;
        const auto angle = [&](Vec2 point) { return glm::degrees(std::atan2(pivot.y - point.y, point.x - pivot.x)); };
        const float swept = angle(touches[0].Position) - angle(touches[0].Position - touches[0].Delta);
        CurrentAngle += std::remainder(swept, 360.0f) * m_OrbitSpeed;
    }
}

void KSCameraController::Zoom()
{
    constexpr float Steps = 25; // From the nearest to the farthest.
    float nearer = Touches::Current().Wheel();
    if (const auto pinch = Touches::Current().GetPinch(); pinch && !Touches::Current().All()[0].OverInterface)
        nearer = std::clamp(pinch->Distance - pinch->Distance / pinch->Scale, -1.0f, 1.0f);
    m_Distance =
        std::clamp(m_Distance - nearer * (m_DistanceMax - m_DistanceMin) / Steps, m_DistanceMin, m_DistanceMax);
}

float KSCameraController::EvaluateCurrentHeight() const
{
    const float zoom = (m_Distance - m_DistanceMin) / (m_DistanceMax - m_DistanceMin);
    return m_YMinLimit + m_ZoomCurve.At(zoom) * (m_YMaxLimit - m_YMinLimit);
}

void KSCameraController::ForceUpdateCamera()
{
    const float pitch = EvaluateCurrentHeight();
    Object().Position(m_Target->WorldPosition() + FromEuler({pitch, CurrentAngle, 0}) * Vec3(0, 0, -m_Distance));
    Object().Euler({pitch - m_Offset, CurrentAngle, 0});
}
