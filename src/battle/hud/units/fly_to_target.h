// A homing flight in the parent's x-y plane: the object starts away from its target, curves round and speeds up.
// The shipped game doesn't use it.
#pragma once

#include "engine/core/scene_object.h"

class KSFlyToTarget final : public Component
{
public:
    // The local axis that points along the heading.
    enum class ORIENT_TYPE
    {
        UP,
        RIGHT,
        FORWARD,
        DOWN,
        LEFT,
        BACK
    };
    friend EnumNames Names(ORIENT_TYPE) { return {"Up", "Right", "Forward", "Down", "Left", "Back"}; }

    static void Describe(auto& type)
    {
        type.Field("Target", &KSFlyToTarget::m_Target);
        type.Field("FlySpeed", &KSFlyToTarget::m_FlySpeed);
        type.Field("RotateSpeed", &KSFlyToTarget::m_RotateSpeed);
        type.Field("Orient", &KSFlyToTarget::m_IsOrientDir);
        type.Field("OrientType", &KSFlyToTarget::m_OrientType);
        type.Field("AutoDestroy", &KSFlyToTarget::m_IsAutoDestroy);
        type.Field("DestroyMinDistance", &KSFlyToTarget::m_DestroyMinDistance);
        type.Method("SetTarget", &KSFlyToTarget::SetTarget);
        type.Method("Fly", &KSFlyToTarget::Fly);
    }

    void SetTarget(Ref<SceneObject> target); // a sibling; null is ignored
    void Fly();

    void OnCreate() override { Enabled(false); }
    void OnUpdate() override;

private:
    void Orient(Vec3 heading);

    Ref<SceneObject> m_Target;
    float m_FlySpeed = 30;
    float m_RotateSpeed = 1; // of the blend, per second
    bool m_IsOrientDir = true;
    ORIENT_TYPE m_OrientType = ORIENT_TYPE::UP;
    bool m_IsAutoDestroy = true;
    float m_DestroyMinDistance = 5;

    Vec3 m_InitialDir{0, 0, 0};
    float m_CurrentFlySpeed = 0;
    float m_Blend = 0; // from the initial heading to the target's direction
};
