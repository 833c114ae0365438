// Parts for the models of projectiles: volleys of arrows, their shadows, and beams.
// The shipped game doesn't use them.
#pragma once

#include "engine/effects/ribbon.h"

// A child of a moving parent; points in the direction of movement.
class KSArrow final : public Component
{
public:
    // Makes the volley: nine copies, scattered within the range.
    void Initial(float range);

    void OnUpdate() override;

private:
    Vec3 m_Offset{0}, m_PrePos{0};
};

// Stays on the ground below its arrow, and shrinks as that rises.
class KSArrowShadow final : public Component
{
public:
    static void Describe(auto& type) { type.Field("Arrow", &KSArrowShadow::m_Root); }

    void OnUpdate() override;

private:
    Ref<SceneObject> m_Root;
};

class KSBeam final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Start", &KSBeam::m_BeamStart);
        type.Field("End", &KSBeam::m_BeamEnd);
        type.Field("Line", &KSBeam::m_Line);
        type.Field("PictureLength", &KSBeam::m_TextureLengthScale);
        type.Field("ScrollSpeed", &KSBeam::m_TextureScrollSpeed);
    }

    void ShootBeamInDir(Vec3 start, Vec3 end); // Once a frame.

private:
    Ref<SceneObject> m_BeamStart, m_BeamEnd;
    Ref<LineRenderer> m_Line;
    float m_TextureLengthScale = 3;
    float m_TextureScrollSpeed = 8;
};
