// Visual effects: particles, lines and trails, billboards, camera shake, and the pool that recycles short-lived
// objects.
//
//   Particles:
//     Loop: false
//     Burst: 30                                 # at the start of every cycle; Rate emits per second
//     Life: [0.4, 0.8]                          # a range is one number, or [min, max]
//     Speed: [2, 5]
//     Size: 0.2
//     Emitter: Hemisphere
//     Gravity: [0, -9, 0]
//     ColorOverLife: [text, accent, bad 0%]
//     SizeOverLife: { 0: 1, 1: 0.2 }
//     Facing: Velocity
//
// Particles are additive soft dots unless Picture and Blend say otherwise. With `UIParticles: {}` on the same object
// the system shows on a canvas, in canvas units. It restarts whenever its object becomes active.
#pragma once

#include "engine/animation/curve.h"
#include "engine/animation/gradient.h"
#include "engine/graphics/renderer.h"

// Where particles start and which way they fly. The axis is the object's +y.
enum class EmitterShape
{
    Sphere,     // Outwards.
    Hemisphere, // Outwards and up.
    Cone,       // From a disc, up to Angle degrees off the axis.
    Circle,     // Outwards, flat on the ground.
    Box         // Along the axis.
};
inline EnumNames Names(EmitterShape) { return {"Sphere", "Hemisphere", "Cone", "Circle", "Box"}; }

enum class ParticleFacing
{
    Camera,
    Velocity, // Faces the camera, with the texture's top along its velocity.
    Up        // Lies flat on the ground.
};
inline EnumNames Names(ParticleFacing) { return {"Camera", "Velocity", "Up"}; }

struct ParticleBurst
{
    static void Describe(auto& type)
    {
        type.Field("Time", &ParticleBurst::Time);
        type.Field("Count", &ParticleBurst::Count);
    }
    float Time = 0; // Seconds into the cycle.
    int Count = 0;
};

class ParticleSystem final : public Renderer
{
public:
    static void Describe(auto& type)
    {
        Renderer::Describe(type);
        type.Field("Duration", &ParticleSystem::Duration);
        type.Field("Loop", &ParticleSystem::Loop);
        type.Field("Delay", &ParticleSystem::Delay);
        type.Field("Prewarm", &ParticleSystem::Prewarm);
        type.Field("PlayOnEnable", &ParticleSystem::PlayOnEnable);
        type.Field("Unscaled", &ParticleSystem::Unscaled);
        type.Field("Rate", &ParticleSystem::Rate);
        type.Field("RateOverDistance", &ParticleSystem::RateOverDistance);
        type.Field("Burst", &ParticleSystem::Burst);
        type.Field("Bursts", &ParticleSystem::Bursts);
        type.Field("Max", &ParticleSystem::Max);
        type.Field("Emitter", &ParticleSystem::Emitter);
        type.Field("Radius", &ParticleSystem::Radius);
        type.Field("Angle", &ParticleSystem::Angle);
        type.Field("Box", &ParticleSystem::Box);
        type.Field("Shell", &ParticleSystem::Shell);
        type.Field("Life", &ParticleSystem::Life);
        type.Field("Speed", &ParticleSystem::Speed);
        type.Field("Size", &ParticleSystem::Size);
        type.Field("Rotation", &ParticleSystem::Rotation);
        type.Field("Spin", &ParticleSystem::Spin);
        type.Field("Colors", &ParticleSystem::Colors);
        type.Field("InWorld", &ParticleSystem::InWorld);
        type.Field("Gravity", &ParticleSystem::Gravity);
        type.Field("Drag", &ParticleSystem::Drag);
        type.Field("Orbit", &ParticleSystem::Orbit);
        type.Field("Target", &ParticleSystem::Target);
        type.Field("ColorOverLife", &ParticleSystem::ColorOverLife);
        type.Field("SizeOverLife", &ParticleSystem::SizeOverLife);
        type.Field("Facing", &ParticleSystem::Facing);
        type.Field("Stretch", &ParticleSystem::Stretch);
        type.Field("OnEnd", &ParticleSystem::OnEnd);
        type.Method("Play", &ParticleSystem::Play);
        type.Method("Stop", &ParticleSystem::Stop);
        type.Method("Emit", &ParticleSystem::Emit);
    }

    ParticleSystem();

    // Timing
    float Duration = 1; // The length of one emission cycle.
    bool Loop = true;
    float Delay = 0;
    bool Prewarm = false; // Starts as if it had been running for a particle's lifetime.
    bool PlayOnEnable = true;
    bool Unscaled = false; // Keeps running while game time is paused.

    // Emission
    float Rate = 0;             // Particles per second.
    float RateOverDistance = 0; // Particles per metre that the object moves.
    int Burst = 0;
    std::vector<ParticleBurst> Bursts;
    int Max = 1000;
    EmitterShape Emitter = EmitterShape::Sphere;
    float Radius = 0;
    float Angle = 25;
    Vec3 Box{1, 1, 1};
    bool Shell = false; // Only from the rim at Radius, not from within.

    // Randomized for each particle, between x and y.
    Vec2 Life{1, 1};
    Vec2 Speed{1, 1};
    Vec2 Size{0.2f, 0.2f};
    Vec2 Rotation{0, 0}; // Degrees.
    Vec2 Spin{0, 0};     // Degrees per second.
    Gradient Colors;

    // Over a particle's life
    bool InWorld = false;    // Particles stay behind when the object moves.
    Vec3 Gravity{0, 0, 0};   // An acceleration along the world's axes.
    float Drag = 0;          // Speed decays at this rate per second.
    float Orbit = 0;         // Degrees per second around the emitter's axis.
    Ref<SceneObject> Target; // Particles are attracted to it, and arrive as they die.
    Gradient ColorOverLife;
    Curve SizeOverLife{std::vector<CurveKey>{{0, 1}}};
    ParticleFacing Facing = ParticleFacing::Camera;
    float Stretch = 0.1f; // With Facing Velocity: stretched by the distance covered in this many seconds.

    Event<> OnEnd; // Emission is over and the last particle has died.

    void Play();          // Starts a new cycle; living particles stay.
    void Stop();          // Stops emitting; living particles finish their lifetime.
    void Clear();         // Removes the living particles.
    void Emit(int count); // Emits immediately, playing or not.
    // Emits one particle that dies where it arrives. Both points are in the world, and InWorld must be set.
    void Launch(Vec3 from, Vec3 to, float life);

    bool Playing() const { return m_Emitting || !m_Particles.empty(); }
    std::size_t Count() const { return m_Particles.size(); }

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void Face(const Camera& camera) override;
    void Draw(std::vector<DrawItem>& items) override;

private:
    friend class UIParticles;

    struct Particle
    {
        Vec3 Position, Velocity; // In the world or in the object's space, as InWorld says.
        float Age, Life, Size, Angle, Spin;
        Color Tint;
    };

    void Step(float seconds);
    void Move(float seconds);
    void EmitDue(float seconds);
    bool Spawn(Vec3 worldOffset); // False if there are as many as may be.
    Vec3 Acceleration() const;    // Of all particles, by Gravity.
    std::pair<Vec3, Vec3> StartAndDirection();
    Vec3 Axis() const;

    // Appends one quad per particle; `toSpace` transforms from world space.
    void BuildQuads(const Mat4& toSpace, const Quat& view, std::vector<Vertex>& vertices,
                    std::vector<std::uint32_t>& indices) const;

    std::vector<Particle> m_Particles;
    bool m_Emitting = false;
    bool m_EndDue = false;     // OnEnd has yet to be sent.
    bool m_OnCanvas = false;   // Emits in the xy plane; the canvas draws it.
    float m_Time = 0;          // Within the cycle; negative during the delay.
    float m_EmitRemainder = 0; // The accumulated fraction of a particle still to emit.
    std::optional<Vec3> m_LastPosition;
    Quat m_View{1, 0, 0, 0};
    Mesh m_Mesh;
};

// Whether any particle system on or below the object is still playing.
bool ParticlesPlaying(const SceneObject& object);
