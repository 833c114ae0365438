// Animation: clips and states written as content, and tweens (tween.h) from code, on every field that a class
// describes.
//
// A clip, content/clips/alien/wave.yaml:
//
//   loop: true                                   # else it plays once and holds its last frame
//   tracks:
//     Arm.rotation.z: { 0: 0, 0.4: 120, 0.8: 90, 1.6: 0 }       # seconds: value, joined by a smooth spline
//     Body.position: { 0: [0, 0, 0], 0.8 OutBounce: [0, 0.2, 0], 1.6: [0, 0, 0] }   # or with an easing into the key
//     Eye.Mesh.Tint: { 0: accent, 0.2 Linear: "#ffffff", 0.4: accent }
//     Spark.active: { 0: false, 0.4: true, 0.6: false }         # discrete values step
//     Rotor.rotation.y: { 0: 0, 1.6 Linear: 720 }               # two full turns: angles aren't wrapped
//     Hat.rotation: 0                                           # a constant
//   events:
//     0.4: Arm.PlaySound                         # bound like a control, relative to the animated object
//     1.2: { Call: Say, With: hello }            # without an object: its own method
//
// Objects are found by path, or by a unique path suffix. Fields that a clip doesn't name are left untouched.
//
// The state machine that plays it, in a template. The first state starts when the object becomes active:
//
//   Animator:
//     Fade: 0.15                                 # cross-fade between states, in seconds
//     States:
//       Idle: { Clip: alien/idle, Next: { Walk: Speed > 0.1 } }
//       Walk: { Clip: alien/walk, Speed: 1.5, Next: { Idle: Speed < 0.1 } }
//       Wave: { Clip: alien/wave, Next: Idle }   # at the end of the clip
//       Hit: { Clip: alien/hit, When: Hit, Next: Idle }         # from every state, by a trigger
//       Sit: alien/sit                           # shorthand: just a clip
//       Nod: { Clip: alien/nod, Layer: 1, Weight: 0.7, Mask: [{ Object: Head }] }   # over the current state
//
//   animator.Play("Wave");
//   animator.Number("Speed", 2);
//   animator.Trigger("Hit");
//   co_await Until([=] { return !animator || !animator->Playing(); });   // a Ref
#pragma once

#include "engine/animation/animator_states.h"
#include "engine/animation/clip_layer.h"

#include <map>

class Animator final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("States", &Animator::m_States);
        type.Field("Fade", &Animator::m_Fade);
        type.Property("Speed", &Animator::Speed, &Animator::Speed);
        type.Property("Unscaled", &Animator::Unscaled, &Animator::Unscaled);
        type.Method("Play", &Animator::PlayNamed);
        type.Method("Trigger", &Animator::Trigger);
        type.Method("Stop", &Animator::Stop);
    }

    // Restarts a state; false when there is none of that name. On an inactive object it starts at activation.
    bool Play(std::string_view state) { return Play(state, m_Fade); }
    bool Play(std::string_view state, float fade);

    // Plays a clip outside the state machine, from a normalized time.
    void Play(Asset<Clip> clip, float fade = 0, float from = 0);

    void Stop(); // Leaves the current state's fields where they are, and removes the layers.

    // Layers: each plays one state over the current one and over the layers below, until its clip ends.
    void SetLayer(std::string_view state, int layer);
    void AddToMask(std::string_view state, SceneObject& object, bool recursive = true);
    // Fades a state to this weight on its layer, starting it if needed; 0 fades it out.
    bool Blend(std::string_view state, float weight, float fade = 0.3f);

    // Parameters of the transitions. A trigger stays set until a transition consumes it.
    void Trigger(std::string name);
    void Number(const std::string& name, float value);

    // Adds a state that plays a clip, unless the name is taken.
    void Add(std::string name, Asset<Clip> clip);
    const AnimatorStates& States() const { return m_States; }

    // The clips' missing targets and methods, with file and line.
    std::vector<std::string> Faults() const;

    bool Playing() const { return !m_Player.Ended(); }   // False when the clip has finished.
    bool Playing(std::string_view state) const;          // As the current state or on a layer.
    const std::string& State() const { return m_State; } // Empty when none plays.
    Asset<Clip> PlayingClip() const { return m_Player.Playing(); }
    float Time() const { return m_Player.Time(); } // The clip's time, in seconds.
    float Progress() const;                        // From 0 to 1.

    float Speed() const { return m_Speed; }
    void Speed(float speed) { m_Speed = speed; }
    bool Unscaled() const { return m_Unscaled; } // Ignores the time scale.
    void Unscaled(bool unscaled);

    void OnEnable() override;
    void OnDisable() override;

private:
    class Step;
    void PlayNamed(std::string state) { Play(state); }
    void Begin(const AnimatorState& state, float fade);
    void Start(Asset<Clip> clip, float fade, float from, const ClipMask& mask = {});
    void StartLayer(const AnimatorState& state, float weight, float fade);
    void LiftLayers();
    AnimatorState* Need(std::string_view name); // Logs a warning when there is none.
    bool Advance(float seconds);                // False once everything is idle.
    void Follow();
    bool Take(const AnimatorCondition& condition, const AnimatorState& state);
    void Wake();

    AnimatorStates m_States;
    float m_Fade = 0;
    float m_Speed = 1;
    bool m_Unscaled = false;

    ClipPlayer m_Player;
    std::map<int, std::shared_ptr<ClipLayer>> m_Layers;
    std::string m_State;
    float m_StateSpeed = 1;
    std::vector<std::string> m_Triggers;
    std::map<std::string, float, std::less<>> m_Numbers;
    bool m_ParametersDirty = false; // Dirty flag: a parameter has changed.
    std::shared_ptr<Step> m_Step;
};
