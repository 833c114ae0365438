#include "engine/effects/particle_projectile.h"

#include <numbers>
#include <random>

REGISTER_COMPONENT(ParticleProjectile, "ParticleProjectile");

void ParticleProjectile::OneShot(Vec3 from, Vec3 to, float radius, float speed)
{
    static std::minstd_rand generator;
    const auto upTo = [](float limit) { return std::uniform_real_distribution<float>(0, limit)(generator); };

    ParticleSystem& particles = *Object().Get<ParticleSystem>();
    const int count = std::uniform_int_distribution(m_MinCount, m_MaxCount)(generator);
    for (int i = 0; i < count; ++i) {
        const float angle = upTo(2 * std::numbers::pi_v<float>), distance = radius * std::sqrt(upTo(1));
        const float x = distance * std::cos(angle), y = distance * std::sin(angle);
        const Vec3 start = from + Vec3(x, -y, 0) * m_BeginShapeScale;
        const Vec3 way = to + Vec3(x, 0, y) * m_EndShapeScale - start;
        const float life = std::max(0.01f, glm::length(way) / speed + upTo(m_RandomTimeDelayRange));
        particles.Launch(start, way / life - particles.Gravity * (life / 2), life);
    }
}
