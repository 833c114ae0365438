// The map's orbit camera. It follows the avatar, rotates when a finger circles around it, and zooms by pinch or wheel;
// the farther away it is, the more it looks down.
#pragma once

#include "engine/animation/curve.h"
#include "engine/core/component.h"

// Attached to the camera.
class KSCameraController final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Target", &KSCameraController::m_Target);
        type.Field("Distance", &KSCameraController::m_Distance);
        type.Field("DistanceMin", &KSCameraController::m_DistanceMin);
        type.Field("DistanceMax", &KSCameraController::m_DistanceMax);
        type.Field("OrbitSpeed", &KSCameraController::m_OrbitSpeed);
        type.Field("YMinLimit", &KSCameraController::m_YMinLimit);
        type.Field("YMaxLimit", &KSCameraController::m_YMaxLimit);
        type.Field("Offset", &KSCameraController::m_Offset);
        type.Field("ZoomCurve", &KSCameraController::m_ZoomCurve);
        type.Field("CurrentAngle", &KSCameraController::CurrentAngle);
        type.Field("AutoOrbit", &KSCameraController::m_AutoOrbit);
        type.Field("RotateWithHeading", &KSCameraController::m_RotateWithHeading);
    }

    float Distance() const { return m_Distance; }
    float EvaluateCurrentHeight() const; // The pitch, in degrees.
    void ForceUpdateCamera();            // Places the camera now.

    float CurrentAngle = 0; // The yaw, in degrees.

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    void Turn();
    void Zoom();

    Ref<SceneObject> m_Target;
    float m_Distance = 55, m_DistanceMin = 20, m_DistanceMax = 200;
    float m_OrbitSpeed = 1;                   // Drag sensitivity; with AutoOrbit, degrees per frame.
    float m_YMinLimit = 20, m_YMaxLimit = 60; // The pitch at both ends of the zoom curve.
    float m_Offset = 0;                       // Tilts the view upwards, in degrees.
    Curve m_ZoomCurve;
    bool m_AutoOrbit = false;
    bool m_RotateWithHeading = false; // The yaw follows the compass, where there is one.

    std::uint32_t m_PhysicsEventMask = 0;
    float m_Dragged = 0; // Pixels since the finger went down.
};
