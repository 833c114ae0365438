// The aim mark that swings back and forth over the alien's weak spots. Shots fly to where it is when they are fired.
#pragma once

#include "engine/animation/ease.h"
#include "engine/core/scene_object.h"

class KSCrosshair final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("From", &KSCrosshair::m_From);
        type.Field("To", &KSCrosshair::m_To);
        type.Field("Ease", &KSCrosshair::m_Ease);
    }

    // A change restarts the swing.
    float Duration() const { return m_Duration; } // The duration of one sweep, in seconds.
    void Duration(float seconds) { Change(m_Duration, seconds); }
    float Move() const { return m_Move; } // The amplitude.
    void Move(float move) { Change(m_Move, move); }

    void GoBack(float seconds); // To where it was then, and on from there.

    void OnCreate() override;
    void OnUpdate() override;

private:
    void Change(float& setting, float value);

    Vec3 m_From{1, 1, 0}, m_To{-1, -1, 0};
    Ease m_Ease = Ease::InOutSine;
    Vec3 m_RestPosition{0, 0, 0};
    float m_Duration = 1, m_Move = 1;
    double m_StartTime = 0; // Its position follows from the clock alone, so it is the same at every frame rate.
};
