// Screen shake for the camera on its object. The transform isn't touched, so camera controllers aren't disturbed.
#pragma once

#include "engine/core/component.h"

class CameraShake final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Duration", &CameraShake::Duration);
        type.Field("Distance", &CameraShake::Distance);
        type.Field("Angle", &CameraShake::Angle);
        type.Field("Frequency", &CameraShake::Frequency);
        type.Method("Shake", &CameraShake::Shake);
    }

    float Duration = 0.4f;
    float Distance = 0.1f; // Metres, at the start.
    float Angle = 0.8f;    // Degrees, at the start.
    float Frequency = 14;  // Oscillations per second.

    void Shake() { m_Left = Duration; } // Restarts if it is already shaking.
    bool Shaking() const { return m_Left > 0; }

    void OnLateUpdate() override;
    void OnDisable() override;

private:
    void Apply();

    float m_Left = 0;
};
