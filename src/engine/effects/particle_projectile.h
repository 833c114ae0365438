// For the model of a projectile: particles that leave with it and scatter over the area that it hits, where they arrive
// with it or soon after. They are those of the ParticleSystem on the same object, which must be InWorld.
#pragma once

#include "engine/effects/particle_system.h"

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
