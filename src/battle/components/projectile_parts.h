// Parts for the models of projectiles: particles that scatter over an area, volleys of arrows, their shadows, and
// beams. The shipped game uses only the particles.
#pragma once

#include "engine/effects/particle_system.h"
#include "engine/effects/ribbon.h"

// Particles that leave with a projectile and come down all over the area that it hits, with it or soon after. They are
// those of the ParticleSystem on the same object, which must be InWorld.
class ParticleProjectile final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("BeginScale", &ParticleProjectile::m_BeginShapeScale);
        type.Field("EndScale", &ParticleProjectile::m_EndShapeScale);
        type.Field("MinCount", &ParticleProjectile::m_MinCount);
        type.Field("MaxCount", &ParticleProjectile::m_MaxCount);
        type.Field("MaxDelay", &ParticleProjectile::m_RandomTimeDelayRange);
    }

    void OneShot(Vec3 from, Vec3 to, float radius, float speed);

private:
    float m_BeginShapeScale = 0, m_EndShapeScale = 1; // How much of the area they cover at the start and at the end.
    int m_MinCount = 10, m_MaxCount = 10;
    float m_RandomTimeDelayRange = 0; // In seconds.
};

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
