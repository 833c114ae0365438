#include "engine/effects/particle_system.h"

#include "engine/core/clock.h"
#include "engine/core/vectors.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

#include <cmath>
#include <random>

REGISTER_COMPONENT(ParticleSystem, "Particles");

namespace {

// A separate RNG: particle counts must not affect the game's seeded random sequence.
float RandomIn(Vec2 range)
{
    static std::minstd_rand generator;
    return range.x + (range.y - range.x) * static_cast<float>(generator()) / static_cast<float>(generator.max());
}

Asset<Texture> SoftDot()
{
    static const Asset<Texture> dot = [] {
        constexpr int Side = 32;
        auto picture = std::make_shared<Picture>(Side, Side);
        std::vector<std::uint8_t>& pixels = picture->ChangePixels();
        std::ranges::fill(pixels, std::uint8_t{255});
        for (int i = 0; i < Side * Side; ++i) {
            const Vec2 at = (Vec2(i % Side, i / Side) + 0.5f) / (Side / 2.0f) - 1.0f;
            const float inside = std::max(1 - glm::dot(at, at), 0.0f);
            pixels[static_cast<std::size_t>(i) * 4 + 3] = static_cast<std::uint8_t>(inside * inside * 255);
        }
        return picture;
    }();
    return dot;
}

} // namespace

ParticleSystem::ParticleSystem()
{
    Shader = ::Shader::Unlit;
    Blend = ::Blend::Additive;
    Picture = SoftDot();
}

void ParticleSystem::OnEnable()
{
    Renderer::OnEnable();
    if (PlayOnEnable)
        Play();
}

void ParticleSystem::OnDisable()
{
    Renderer::OnDisable();
    Stop();
    Clear();
    m_EndDue = false;
}

// Nothing is emitted before the next late update: the caller positions an effect after spawning it.
void ParticleSystem::Play()
{
    m_Emitting = m_EndDue = true;
    m_Time = -Delay;
    m_EmitRemainder = 0;
    m_LastPosition.reset();
}

void ParticleSystem::Stop() { m_Emitting = false; }

void ParticleSystem::Clear() { m_Particles.clear(); }

void ParticleSystem::Emit(int count)
{
    m_EndDue = true;
    for (int i = 0; i < std::min(count, Max); ++i)
        Spawn({0, 0, 0});
}

void ParticleSystem::Launch(Vec3 from, Vec3 to, float life)
{
    m_EndDue = true;
    if (!Spawn({0, 0, 0}))
        return;
    Particle& particle = m_Particles.back();
    particle.Position = from;
    particle.Velocity = (to - from) / life - Acceleration() * (life / 2);
    particle.Life = life;
}

void ParticleSystem::OnLateUpdate()
{
    constexpr int PrewarmSteps = 30;
    if (m_Emitting && Prewarm && !m_LastPosition)
        for (int i = 0; i < PrewarmSteps; ++i)
            Step(Life.y / PrewarmSteps);
    if (Playing())
        Step(Unscaled ? Time::UnscaledDelta() : Time::Delta());
    if (!Playing() && std::exchange(m_EndDue, false))
        OnEnd();
}

void ParticleSystem::Step(float seconds)
{
    Move(seconds);
    if (m_Emitting)
        EmitDue(seconds);
}

Vec3 ParticleSystem::Axis() const { return m_OnCanvas ? Vec3(0, 0, 1) : Vec3(0, 1, 0); }

Vec3 ParticleSystem::Acceleration() const
{
    return InWorld ? Gravity * MaxScale(Object().ToWorld()) : glm::conjugate(Object().WorldRotation()) * Gravity;
}

void ParticleSystem::Move(float seconds)
{
    const Mat4& toWorld = Object().ToWorld();
    const Quat rotation = Object().WorldRotation();
    const Vec3 gravity = Acceleration() * seconds;
    const float drag = std::exp(-Drag * seconds);
    const Quat orbit = glm::angleAxis(glm::radians(Orbit * seconds), InWorld ? rotation * Axis() : Axis());
    const Vec3 center = InWorld ? Vec3(toWorld[3]) : Vec3(0);
    std::optional<Vec3> target;
    if (Target && glm::determinant(toWorld) != 0)
        target = InWorld ? Target->WorldPosition() : Vec3(glm::inverse(toWorld) * Vec4(Target->WorldPosition(), 1));

    for (Particle& particle : m_Particles) {
        const float before = particle.Age / particle.Life;
        particle.Age += seconds;
        particle.Velocity = (particle.Velocity + gravity) * drag;
        particle.Position += particle.Velocity * seconds;
        particle.Angle += particle.Spin * seconds;
        if (Orbit != 0) {
            particle.Position = center + orbit * (particle.Position - center);
            particle.Velocity = orbit * particle.Velocity;
        }
        if (target) { // Eases in cubically, whatever the frame rate.
            const float now = particle.Age / particle.Life;
            const float left = (1 - now * now * now) / (1 - before * before * before);
            particle.Position = *target + (particle.Position - *target) * left;
        }
    }
    std::erase_if(m_Particles, [](const Particle& particle) { return particle.Age >= particle.Life; });
}

void ParticleSystem::EmitDue(float seconds)
{
    const Vec3 position = Object().WorldPosition();
    const Vec3 back = m_LastPosition.value_or(position) - position;
    m_LastPosition = position;

    const float duration = std::max(Duration, 0.01f);
    for (float end = m_Time + seconds;; end -= duration) {
        const float from = std::max(m_Time, 0.0f), to = std::min(end, duration);
        m_EmitRemainder += Rate * std::max(to - from, 0.0f);
        const auto passed = [&](float time) { return time >= from && time < to; };
        if (passed(0))
            Emit(Burst);
        for (const ParticleBurst& burst : Bursts)
            if (passed(burst.Time))
                Emit(burst.Count);
        m_Time = end;
        if (end < duration)
            break;
        m_Time = 0;
        if (!Loop) {
            m_Emitting = false;
            break;
        }
    }

    // Spread along the object's path, so that a fast one leaves no clumps.
    if (const float scale = MaxScale(Object().ToWorld()); m_Time >= 0 && scale > 0)
        m_EmitRemainder += RateOverDistance * glm::length(back) / scale;
    const float whole = std::floor(m_EmitRemainder), count = std::min(whole, static_cast<float>(Max));
    m_EmitRemainder -= whole;
    for (float i = 0; i < count; ++i)
        Spawn(back * (i / count));
}

std::pair<Vec3, Vec3> ParticleSystem::StartAndDirection()
{
    const float turn = glm::radians(RandomIn({0, 360}));
    const Vec3 around(std::cos(turn), 0, std::sin(turn)), up(0, 1, 0);
    const float inDisc = Shell ? 1 : std::sqrt(RandomIn({0, 1}));
    if (Emitter == EmitterShape::Box)
        return {Box * Vec3(RandomIn({-0.5f, 0.5f}), RandomIn({-0.5f, 0.5f}), RandomIn({-0.5f, 0.5f})), up};
    if (Emitter == EmitterShape::Cone) {
        const Vec3 side = m_OnCanvas ? Vec3(RandomIn({-1, 1}), 0, 0) : around * inDisc;
        const float tilt = glm::radians(Angle) * glm::length(side);
        return {side * Radius, up * std::cos(tilt) + Normalized(side) * std::sin(tilt)};
    }
    const bool half = Emitter == EmitterShape::Hemisphere;
    if (m_OnCanvas || Emitter == EmitterShape::Circle) {
        const Vec3 direction = m_OnCanvas ? Vec3(around.x, half ? std::abs(around.z) : around.z, 0) : around;
        return {direction * Radius * inDisc, direction};
    }
    const float height = RandomIn({half ? 0 : -1, 1});
    const Vec3 direction = around * std::sqrt(std::max(1 - height * height, 0.0f)) + up * height;
    return {direction * Radius * (Shell ? 1 : std::cbrt(RandomIn({0, 1}))), direction};
}

bool ParticleSystem::Spawn(Vec3 worldOffset)
{
    if (std::cmp_greater_equal(m_Particles.size(), Max))
        return false;
    auto [position, velocity] = StartAndDirection();
    velocity *= RandomIn(Speed);
    if (InWorld) {
        position = Vec3(Object().ToWorld() * Vec4(position, 1)) + worldOffset;
        velocity = Object().ToWorld() * Vec4(velocity, 0);
    }
    m_Particles.push_back({position, velocity, 0, std::max(RandomIn(Life), 0.001f), RandomIn(Size),
                           glm::radians(RandomIn(Rotation)), glm::radians(RandomIn(Spin)),
                           Colors.At(RandomIn({0, 1}))});
    return true;
}

void ParticleSystem::BuildQuads(const Mat4& toSpace, const Quat& view, std::vector<Vertex>& vertices,
                                std::vector<std::uint32_t>& indices) const
{
    const Mat4 fromObject = toSpace * Object().ToWorld();
    const Mat4 fromParticle = InWorld ? toSpace : fromObject;
    const float scale = MaxScale(fromObject);
    const bool flat = Facing == ParticleFacing::Up && !m_OnCanvas;
    const Quat plane = flat ? Object().WorldRotation() * FromEuler({90, 0, 0}) : view;
    const Vec3 planeRight = plane * Vec3(1, 0, 0), planeUp = plane * Vec3(0, 1, 0), normal = plane * Vec3(0, 0, -1);

    for (const Particle& particle : m_Particles) {
        const float progress = particle.Age / particle.Life;
        const float half = particle.Size * SizeOverLife.At(progress) * scale / 2;
        Vec2 top(0, 1); // Where the texture's top points, in the plane.
        float halfLength = half;
        if (Facing == ParticleFacing::Velocity) {
            const Vec3 velocity = fromParticle * Vec4(particle.Velocity, 0);
            const Vec2 seen(glm::dot(velocity, planeRight), glm::dot(velocity, planeUp));
            if (const float speed = glm::length(seen); speed > 0) {
                top = seen / speed;
                halfLength += speed * Stretch / 2;
            }
        } else if (particle.Angle != 0) {
            top = {std::sin(particle.Angle), std::cos(particle.Angle)};
        }
        const Vec3 up = (planeRight * top.x + planeUp * top.y) * halfLength;
        const Vec3 right = (planeRight * top.y - planeUp * top.x) * half;
        const Vec3 center = fromParticle * Vec4(particle.Position, 1);
        const std::uint32_t color = PackColor(particle.Tint * ColorOverLife.At(progress));
        const auto first = static_cast<std::uint32_t>(vertices.size());
        vertices.push_back({center - right - up, normal, {0, 1}, color});
        vertices.push_back({center - right + up, normal, {0, 0}, color});
        vertices.push_back({center + right + up, normal, {1, 0}, color});
        vertices.push_back({center + right - up, normal, {1, 1}, color});
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
}

void ParticleSystem::Face(const Camera& camera) { m_View = camera.Object().WorldRotation(); }

void ParticleSystem::Draw(std::vector<DrawItem>& items)
{
    if (m_OnCanvas || m_Particles.empty())
        return;
    m_Mesh.ChangeVertices().clear();
    m_Mesh.ChangeIndices().clear();
    BuildQuads(Mat4(1), m_View, m_Mesh.ChangeVertices(), m_Mesh.ChangeIndices());
    items.push_back({.Mesh = &m_Mesh, .Material = &ShownMaterial()});
}

bool ParticlesPlaying(const SceneObject& object)
{
    return std::ranges::any_of(object.GetInChildren<ParticleSystem>(), &ParticleSystem::Playing);
}
