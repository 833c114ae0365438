// Small components for scenes and models. The shipped game doesn't use them.
#pragma once

#include "engine/core/scene_object.h"

#include <functional>

// Jitters its object's position for a while.
class KSShakeEffect final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Intensity", &KSShakeEffect::m_Intensity);
        type.Field("Time", &KSShakeEffect::m_Time);
        type.Field("PlayOnAwake", &KSShakeEffect::m_IsPlayOnAwake);
    }

    void Shake(float intensity, float time, std::function<void()> callback = nullptr); // Ignored while one runs.

    void OnFirstFrame() override;
    void OnUpdate() override;

private:
    float m_Intensity = 1, m_Time = 1;
    bool m_IsPlayOnAwake = false;
    bool m_IsShaking = false;
    double m_EndTime = 0;
    Vec3 m_SourcePos{0};
    std::function<void()> m_Callback;
};

// Restarts a state of the animator on its object whenever that isn't playing.
class KSIKPlayAnimation final : public Component
{
public:
    static void Describe(auto& type) { type.Field("State", &KSIKPlayAnimation::m_AnimationName); }

    void OnUpdate() override;

private:
    std::string m_AnimationName;
};

// Shows another object while it is active itself.
class SceneObjectActivator final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Target", &SceneObjectActivator::m_Target); }

    void OnEnable() override { SetActive(m_Target, true); }
    void OnDisable() override { SetActive(m_Target, false); }

private:
    Ref<SceneObject> m_Target;
};

// Gives the camera on its object one field of view on screens narrower than 9:16, and another on all others.
class CameraFOVSelector final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Long", &CameraFOVSelector::m_LongFOV);
        type.Field("Fat", &CameraFOVSelector::m_FatFOV);
    }

    void OnEnable() override;

private:
    float m_LongFOV = 60, m_FatFOV = 50;
};
