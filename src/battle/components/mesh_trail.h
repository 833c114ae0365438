// A weapon trail: an upright ribbon along its object's path. It is sub-sampled between frames, so that a fast swing
// stays smooth.
#pragma once

#include "engine/graphics/renderer.h"

#include <deque>

class KSMeshTrail final : public Renderer
{
public:
    static void Describe(auto& type)
    {
        Renderer::Describe(type);
        type.Field("Height", &KSMeshTrail::m_Height);
        type.Field("Time", &KSMeshTrail::m_Time);
        type.Field("DesiredTime", &KSMeshTrail::m_DesiredTime);
        type.Field("TransitionSpeed", &KSMeshTrail::m_TimeTransitionSpeed);
        type.Field("AlwaysUp", &KSMeshTrail::m_AlwaysUp);
        type.Field("MinDistance", &KSMeshTrail::m_MinDistance);
        type.Field("StartColor", &KSMeshTrail::m_StartColor);
        type.Field("EndColor", &KSMeshTrail::m_EndColor);
        type.Field("SubStep", &KSMeshTrail::m_AnimationIncrement);
        type.Method("StartTrail", &KSMeshTrail::StartTrailOf);
        type.Method("SetTime", &KSMeshTrail::SetTimeTo);
        type.Method("FadeOut", &KSMeshTrail::FadeOut);
        type.Method("ClearTrail", &KSMeshTrail::ClearTrail);
        type.Method("SetInitColor", &KSMeshTrail::SetInitColor);
        type.Method("SetHideColor", &KSMeshTrail::SetHideColor);
    }

    // These change how long a sample lives, in seconds.
    void StartTrail(float timeToTweenTo, float fadeInTime);
    void SetTime(float trailTime, float timeToTweenTo, float tweenSpeed);
    void FadeOut(float fadeTime);
    // For clips, whose events have one argument: it grows to that length quickly, or has it at once.
    void StartTrailOf(float seconds) { StartTrail(seconds, 0.1f); }
    void SetTimeTo(float seconds) { SetTime(seconds, seconds, 1); }
    void ClearTrail();
    void ClearMesh() { m_ElementList.clear(); }

    // It starts in its end colour, which is usually invisible.
    void SetTrailColor(const Color& color) { Tint = color; }
    void SetInitColor() { Tint = m_InitColor; }
    void SetHideColor() { Tint = {1, 1, 1, 0}; }
    void SetStartPosition(Vec3 position) { m_LastPosition = position; }

    void OnCreate() override;
    void OnLateUpdate() override;
    void Draw(std::vector<DrawItem>& items) override;

private:
    struct TrailElement
    {
        Vec3 Point, UpDir;
        double Time;
    };

    float m_Height = 2;
    float m_Time = 2, m_DesiredTime = 2, m_TimeTransitionSpeed = 1;
    bool m_AlwaysUp = false;
    float m_MinDistance = 0.1f;
    Color m_StartColor, m_EndColor{1, 1, 1, 0}, m_InitColor;
    float m_AnimationIncrement = 0.003f;

    std::deque<TrailElement> m_ElementList; // The newest first.
    std::optional<Vec3> m_LastPosition;
    Quat m_LastRotation{1, 0, 0, 0};
    float m_TempTime = 0;
    Mesh m_Mesh;
};
