// The gallery's 3D scene: taps and holds on objects, pooled shots with contacts, hit flash, dissolve, a clip layer,
// camera shake, image effects, and a camera steered by drag, pinch, wheel and keys.
#pragma once

#include "engine/animation/animator.h"
#include "engine/core/assets/templates.h"
#include "engine/effects/camera_shake.h"
#include "engine/graphics/image_effect.h"
#include "engine/physics/collider.h"

// On the target; receives the contacts of the shots.
class ShootingRange final : public Component, public OnContact
{
public:
    static void Describe(auto& type)
    {
        type.Field("Shot", &ShootingRange::m_Shot);
        type.Field("Burst", &ShootingRange::m_Burst);
        type.Field("Muzzle", &ShootingRange::m_Muzzle);
        type.Field("Shake", &ShootingRange::m_Shake);
        type.Method("Fire", &ShootingRange::Fire);
        type.Method("Dissolve", &ShootingRange::Dissolve);
    }

    void Fire();
    void Dissolve();

    void ContactBegin(const Contact& contact) override;

private:
    Asset<Template> m_Shot, m_Burst;
    Ref<SceneObject> m_Muzzle;
    Ref<CameraShake> m_Shake;
};

// An orbit camera rig: rotates and scales its object, the camera's parent.
class OrbitRig final : public Component
{
public:
    void OnUpdate() override;
};

// The page. While it is shown, the scene exists in the world and the gallery's backdrop is hidden.
class RangePage final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Scene", &RangePage::m_Scene);
        type.Field("Backdrop", &RangePage::m_Backdrop);
        type.Method("NextImageEffect", &RangePage::NextImageEffect);
    }

    void NextImageEffect(); // Cycles through the effects, then none.

    void OnEnable() override;
    void OnDisable() override;

private:
    Asset<Template> m_Scene;
    Ref<SceneObject> m_Backdrop, m_Shown;
    std::size_t m_Effect = 0; // Counted from 1.
};
