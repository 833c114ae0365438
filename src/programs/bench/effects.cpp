/*
 * Measures a frame of 10,000 particles in one particle system against as many scene objects, and a
 * ray cast through the physics against a loop over all volumes. Each benchmark builds a world of
 * its own on a manual clock before its loop, so the set-up isn't timed. CastRays serves both sides
 * of the ray row and differs only in the function it is given. The constants of type Compare pair
 * the sides up as rows.
 */
#include "programs/bench/compare.h"

#include "engine/core/world.h"
#include "engine/effects/billboard.h"
#include "engine/effects/particle_system.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/physics/physics.h"

#include <glm/geometric.hpp>

#include <random>

namespace {

// Both sides move, fade and shrink everything by one frame, billboard it and submit it to the renderer.

constexpr int ParticleCount = 10'000;

void MoveParticles(benchmark::State& state)
{
    ManualClock clock;
    World world(clock);
    ParticleSystem& particles = world.Create("Particles").Add<ParticleSystem>();
    particles.Max = ParticleCount;
    // A million seconds at 0.016 per frame are 62.5 million frames, so no particle dies during the
    // run and every frame handles all of them.
    particles.Life = Vec2(1e6f);
    particles.Emit(ParticleCount);
    std::vector<DrawItem> items;
    for (auto _ : state) {
        clock.Advance(0.016);
        world.Frame();
        items.clear();
        particles.Draw(items);
    }
}

class ParticleObject final : public Component
{
public:
    void OnUpdate() override
    {
        // One shared instance supplies the default curves for size and color, so both sides follow
        // the same ones. Being static, it is built once and not for each object and frame.
        static const ParticleSystem defaults;
        // The divisor is the lifetime that MoveParticles sets; the two have to change together.
        m_Progress += Time::Delta() / 1e6f;
        Object().Position(Object().Position() + Vec3(0, Time::Delta(), 0));
        Object().Scale(Vec3(defaults.SizeOverLife.At(m_Progress)));
        Quad->Tint = defaults.ColorOverLife.At(m_Progress);
    }

    // Has to be set before the first frame, since OnUpdate writes to it unchecked.
    Ref<MeshRenderer> Quad;

private:
    float m_Progress = 0;
};

void MoveObjectsLikeParticles(benchmark::State& state)
{
    ManualClock clock;
    World world(clock);
    std::vector<MeshRenderer*> quads;
    world.Create("Camera").Add<Camera>();
    for (int i = 0; i < ParticleCount; ++i) {
        SceneObject& object = world.Create("Particle");
        quads.push_back(&object.Add<MeshRenderer>());
        object.Add<ParticleObject>().Quad = quads.back();
        object.Add<Billboard>();
    }
    std::vector<DrawItem> items;
    for (auto _ : state) {
        clock.Advance(0.016);
        world.Frame();
        // Clearing keeps the vector's memory, so later frames needn't allocate it again.
        items.clear();
        for (MeshRenderer* quad : quads)
            quad->Draw(items);
    }
}

const Compare particlesRow("A frame with 10,000 living particles", {"in one particle system", MoveParticles},
                           {"as scene objects", MoveObjectsLikeParticles});

template <class Cast> Side CastRays(std::string name, Cast cast)
{
    return {std::move(name), [cast](benchmark::State& state) {
                const ManualClock clock;
                World world(clock);
                // The fixed seed gives both sides the same 1,000 boxes.
                std::mt19937 generator(1);
                std::uniform_real_distribution<float> spread(-50, 50);
                const auto point = [&] { return Vec3{spread(generator), spread(generator), spread(generator)}; };
                std::vector<Volume> volumes;
                for (int i = 0; i < 1000; ++i) {
                    SceneObject& object = world.Create("Box");
                    object.Position(point());
                    volumes.push_back(object.Add<BoxCollider>().WorldVolume());
                }
                // Both sides draw their random points inside the timed loop, which adds the same
                // work to each and pulls the ratio slightly towards 1.
                for (auto _ : state)
                    benchmark::DoNotOptimize(cast(volumes, point(), glm::normalize(point())));
            }};
}

// Takes the volumes only to have the same signature as CastAtEach. It asks the current physics, so
// the world of CastRays has to be alive.
bool CastThroughTree(const std::vector<Volume>&, Vec3 origin, Vec3 direction)
{
    return Physics::Current().Raycast(origin, direction).has_value();
}

bool CastAtEach(const std::vector<Volume>& volumes, Vec3 origin, Vec3 direction)
{
    // Each hit shortens the reach handed to the next sweep, and a miss leaves it as it is. Hits at
    // 40 and then 25 end with 25; without any it stays at 1e9, which means no hit.
    float nearest = 1e9f;
    for (const Volume& volume : volumes)
        nearest = volume.Sweep(origin, direction, nearest).value_or(nearest);
    return nearest < 1e9f;
}

const Compare raysRow("A ray among 1,000 colliders", CastRays("through the bounds tree", CastThroughTree),
                      CastRays("testing each", CastAtEach));

} // namespace
