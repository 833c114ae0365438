// Shakes the picture of the camera on its object. The object itself stays put, so whatever steers it isn't disturbed.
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
    float Frequency = 14;  // Swings a second.

    void Shake() { m_Left = Duration; } // Starts anew when it is shaking already.
    bool Shaking() const { return m_Left > 0; }

    void OnLateUpdate() override;
    void OnDisable() override;

private:
    void Apply();

    float m_Left = 0;
};
