// The effect agents that play a sound and spawn an effect.
#pragma once

#include "battle/effects/effect_agent_base.h"
#include "engine/audio/audio_source.h"
#include "engine/core/assets/templates.h"
#include "engine/core/event.h"

class KSPlayEffectAgent : public KSIPlayEffectAgent
{
public:
    static void Describe(auto& type)
    {
        KSIPlayEffectAgent::Describe(type);
        type.Field("Position", &KSPlayEffectAgent::m_PositionType);
        type.Field("Sound", &KSPlayEffectAgent::m_Audio);
        type.Field("SoundCount", &KSPlayEffectAgent::m_AudioPlayCount);
        type.Field("SoundChance", &KSPlayEffectAgent::m_AudioPlayProb);
        type.Field("Effect", &KSPlayEffectAgent::m_Effect);
    }

    void Play(Component* acting, Vec3 position) override;

protected:
    void PlaySoundByChance() const;
    SceneObject* Spawn(Component* acting, Vec3 position) const;

    Asset<Sound> m_Audio;
    int m_AudioPlayCount = 1; // -1 loops.

private:
    POSITION_TYPE m_PositionType = POSITION_TYPE::AT_AI_TRANSFORM;
    int m_AudioPlayProb = 100; // In percent.
    Asset<Template> m_Effect;
};

class KSCameraShakeEffectAgent final : public KSPlayEffectAgent
{
public:
    void Play(Component* acting, Vec3 position) override;
};

// Keeps one looping sound and effect for each acting object, until Stop(). The shipped game doesn't use it.
class KSPlayLoopEffectAgent final : public KSPlayEffectAgent
{
public:
    void Play(Component* acting, Vec3 position) override;
    void Stop(Component* acting) override;

private:
    struct Loop
    {
        Component* Key;
        Ref<AudioSource> Sound{};
        Ref<SceneObject> Effect{};
    };
    std::vector<Loop> m_Loops;
};

// The shipped game doesn't use it.
class KSPlayTimerEffectAgent final : public KSPlayEffectAgent
{
public:
    static void Describe(auto& type)
    {
        KSPlayEffectAgent::Describe(type);
        type.Field("Delay", &KSPlayTimerEffectAgent::m_Create);
        type.Field("Lifetime", &KSPlayTimerEffectAgent::m_Destroy);
    }

    void Play(Component* acting, Vec3 position) override { StartTask(CoPlay(acting, position)); }

private:
    Routine CoPlay(Ref<Component> acting, Vec3 position);

    float m_Create = 0, m_Destroy = 0;
};

// FIRST_DO arms it; it plays when a clip raises its event. A unit's clips raise Strike, TakeOff and Land; a clip of the
// agent's own object calls DoAnimationEvent with the key. The shipped game doesn't use it.
class KSPlayEffectAnimationEventAgent final : public KSPlayEffectAgent
{
public:
    static void Describe(auto& type)
    {
        KSPlayEffectAgent::Describe(type);
        type.Field("State", &KSPlayEffectAnimationEventAgent::m_AnimationID);
        type.Field("Event", &KSPlayEffectAnimationEventAgent::m_String);
        type.Method("DoAnimationEvent", &KSPlayEffectAnimationEventAgent::DoAnimationEvent);
    }

    void CheckAndPlay(LAUNCH_TYPE type, Component* acting, Vec3 position) override;
    void DoAnimationEvent(std::string key) { OnEvent(Object(), key); }

    void OnCreate() override { m_LaunchType = LAUNCH_TYPE::FIRST_DO; }

private:
    void OnEvent(const SceneObject& animated, std::string_view key);

    std::string m_AnimationID; // The state that must be playing; empty: any.
    std::string m_String;
    Ref<Component> m_AI;
    Vec3 m_Pos{0};
};

// Forwards the event to one of the agents on its group object. The shipped game doesn't use it.
class KSPlayEffectRandomAgent final : public KSIPlayEffectAgent
{
public:
    static void Describe(auto& type)
    {
        KSIPlayEffectAgent::Describe(type);
        type.Field("Group", &KSPlayEffectRandomAgent::m_Group);
    }

    void Play(Component* acting, Vec3 position) override;

private:
    Ref<SceneObject> m_Group;
};
