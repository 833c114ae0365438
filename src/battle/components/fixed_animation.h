// Procedural looping animations.
#pragma once

#include "engine/animation/curve.h"
#include "engine/core/scene_object.h"

// An animation that pauses while its unit is frozen.
class FixedAnimation : public Component
{
public:
    static void Describe(auto& type) { type.Field("PlayOnAwake", &FixedAnimation::m_IsPlaying); }

    void Play() { m_IsPlaying = true; }
    void Stop() { m_IsPlaying = false; }
    bool IsPlaying() const { return m_IsPlaying; }

private:
    bool m_IsPlaying = true;
};

// Moves along a curve on each axis, around the position where it became active. The shipped game doesn't use it.
class AutoMove final : public FixedAnimation
{
public:
    static void Describe(auto& type)
    {
        FixedAnimation::Describe(type);
        type.Field("Factor", &AutoMove::m_MoveFactor);
        type.Field("Seconds", &AutoMove::m_MoveTime);
        type.Field("X", &AutoMove::m_XCurve);
        type.Field("Y", &AutoMove::m_YCurve);
        type.Field("Z", &AutoMove::m_ZCurve);
    }

    void OnEnable() override { m_LocalPosition = Object().Position(); }
    void OnDisable() override { Object().Position(m_LocalPosition); }
    void OnUpdate() override;

private:
    Vec3 m_MoveFactor{0};
    Vec3 m_MoveTime{1}; // The duration of a cycle.
    Curve m_XCurve, m_YCurve, m_ZCurve;
    Vec3 m_LocalPosition{0};
};

class AutoRotation final : public FixedAnimation
{
public:
    static void Describe(auto& type)
    {
        FixedAnimation::Describe(type);
        type.Field("DegreesPerSecond", &AutoRotation::m_AnglesPerSecond);
    }

    void OnUpdate() override;

private:
    Vec3 m_AnglesPerSecond{0};
};

// Rotates about z.
class KSRoll final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Clockwise", &KSRoll::m_IsClockwise);
        type.Field("Speed", &KSRoll::m_RollSpeed);
    }

    void OnUpdate() override;

private:
    bool m_IsClockwise = true;
    float m_RollSpeed = 180;
    float m_Angle = 0;
};

// Swings to both sides of the origin. The shipped game doesn't use it.
class PositionRepeater final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Target", &PositionRepeater::m_Target);
        type.Field("Offset", &PositionRepeater::m_Offset);
        type.Field("Seconds", &PositionRepeater::m_Speed);
    }

    void OnUpdate() override;

private:
    Ref<SceneObject> m_Target; // Null: its own object.
    Vec3 m_Offset{0};
    float m_Speed = 1;
};

// Scrolls and scales the texture of the renderer on its object. Without curves it does so linearly.
// The shipped game doesn't use it.
class UVAnimator final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("OffsetSpeed", &UVAnimator::m_OffsetSpeed);
        type.Field("OffsetCurve", &UVAnimator::m_OffsetCurve);
        type.Field("ScaleSpeed", &UVAnimator::m_ScaleSpeed);
        type.Field("ScaleCurve", &UVAnimator::m_ScaleCurve);
    }

    void OnUpdate() override;

private:
    Vec2 m_OffsetSpeed{0}, m_ScaleSpeed{0}; // Zero disables that one.
    Curve m_OffsetCurve, m_ScaleCurve;
};

// An air conditioner: takes a random rotation and spins its fan. The shipped game doesn't use it.
class AcUnitController final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Fan", &AcUnitController::m_FanObj); }

    void OnFirstFrame() override;
    void OnUpdate() override;

private:
    Ref<SceneObject> m_FanObj;
};
