/*
 * Implements the agents that play a sound and spawn an effect. The base Play() does both at once,
 * and the subclasses add a shake, keep loops for a later Stop(), wait for a time or wait for an
 * animation event. Spawn() is their common path: it asks EffectPlacement for a parent, starts the
 * effect under it and then sets its transform. The random agent has no effect of its own and
 * passes the event on to another agent.
 */
#include "battle/effects/effect_agents.h"

#include "base/strings.h"
#include "battle/effects/battle_effect.h"
#include "battle/effects/effect_placement.h"
#include "battle/scene/battle_scene.h"
#include "engine/core/vectors.h"
#include "kit/audio/audio_manager.h"
#include "kit/chance.h"

REGISTER_COMPONENT(KSPlayEffectAgent, "EffectAgent");
REGISTER_COMPONENT(KSCameraShakeEffectAgent, "ShakeAgent");
REGISTER_COMPONENT(KSPlayLoopEffectAgent, "LoopAgent");
REGISTER_COMPONENT(KSPlayTimerEffectAgent, "TimerAgent");
REGISTER_COMPONENT(KSPlayEffectAnimationEventAgent, "AnimationEventAgent");
REGISTER_COMPONENT(KSPlayEffectRandomAgent, "RandomAgent");

void KSPlayEffectAgent::Play(Component* acting, Vec3 position)
{
    PlaySoundByChance();
    Spawn(acting, position);
}

void KSPlayEffectAgent::PlaySoundByChance() const
{
    // The roll is from 0 to 99, so a chance of 100 always passes and 0 never does.
    if (m_Audio && Chance::Below(100) < m_AudioPlayProb)
        AudioManager::PlaySound(m_Audio, m_AudioPlayCount);
}

SceneObject* KSPlayEffectAgent::Spawn(Component* acting, Vec3 position) const
{
    // Null for types that place the effect once; the effect then starts without a parent and gets
    // its place below.
    SceneObject* const parent = EffectPlacement::GetEffectParent(m_PositionType, acting);
    SceneObject* const effect = KSBattleEffect::Instance ? KSBattleEffect::Instance->Play(m_Effect, parent) : nullptr;
    if (!effect)
        return nullptr;
    EffectPlacement::SetEffectTransform(*effect, m_PositionType, acting, position);
    // Only a parented effect inherits the model's scale: at a model scale of 2 it gets 0.5, and
    // the two cancel out.
    if (const auto* const unit = dynamic_cast<UnitView*>(acting); unit && parent)
        effect->Scale(Vec3(1 / unit->ModelScale())); // It keeps its size under a scaled model.
    return effect;
}

void KSCameraShakeEffectAgent::Play(Component* acting, Vec3 position)
{
    KSPlayEffectAgent::Play(acting, position);
    // The scene is looked up from the agent's own object, not the acting one. Outside a battle
    // scene there is no shake.
    if (const BattleScene* const scene = Object().GetInParents<BattleScene>())
        scene->CameraMgr().Shake();
}

void KSPlayLoopEffectAgent::Play(Component* acting, Vec3 position)
{
    // One entry for each acting object, so one agent can serve several units and stop each
    // separately.
    auto loop = std::ranges::find(m_Loops, acting, &Loop::Key);
    if (loop == m_Loops.end())
        loop = m_Loops.insert(loop, Loop{acting});
    // A running loop isn't started twice. A sound that doesn't loop isn't kept, so it plays anew
    // at each call; the same goes for the effect below.
    if (!loop->Sound) {
        if (const Ref<AudioSource> sound = AudioManager::PlaySound(m_Audio, m_AudioPlayCount); sound && sound->Loop())
            loop->Sound = sound;
    }
    if (!loop->Effect) {
        if (SceneObject* const effect = Spawn(acting, position);
            effect && effect->Get<KSAutoDestoryEffect>()->IsAnyLoop())
            loop->Effect = effect;
    }
}

void KSPlayLoopEffectAgent::Stop(Component* acting)
{
    const auto loop = std::ranges::find(m_Loops, acting, &Loop::Key);
    if (loop == m_Loops.end())
        return;
    AudioManager::StopSound(loop->Sound);
    Destroy(loop->Effect.Get());
    m_Loops.erase(loop);
}

Routine KSPlayTimerEffectAgent::CoPlay(Ref<Component> acting, Vec3 position)
{
    // Sound and effect both wait for the delay, and the lifetime counts from the spawn: a delay of
    // 1 and a lifetime of 2 end the effect after 3 seconds. The objects are held as Ref, since
    // they may be destroyed during a wait.
    co_await Seconds(m_Create);
    PlaySoundByChance();
    if (const Ref<SceneObject> effect = Spawn(acting.Get(), position)) {
        co_await Seconds(m_Destroy);
        Destroy(effect.Get());
    }
}

void KSPlayEffectAnimationEventAgent::CheckAndPlay(LAUNCH_TYPE type, Component* acting, Vec3 position)
{
    if (!Check(type))
        return;
    // Stored before the test for a unit, as DoAnimationEvent() needs them for other acting objects
    // too.
    m_AI = acting;
    m_Pos = position;
    const auto* const unit = dynamic_cast<UnitView*>(acting);
    if (!unit)
        return;
    UnitModel& model = *unit->Model().Get<UnitModel>();
    const auto listen = [this, &model](Event<>& event, std::string_view key) {
        // Removing the old listener first keeps a second FIRST_DO from making the effect play
        // twice for one clip event.
        event.Remove(*this);
        event.Add(*this, [this, &model, key] { OnEvent(model.Object(), key); });
    };
    listen(model.OnStrike, "Strike");
    listen(model.OnTakeOff, "TakeOff");
    listen(model.OnLand, "Land");
}

void KSPlayEffectAnimationEventAgent::OnEvent(const SceneObject& animated, std::string_view key)
{
    const Animator* const animator = animated.Get<Animator>();
    // Checked again because the battle's state may have changed since arming. The key is compared
    // without regard to case, and an object without an animator passes whatever state is asked
    // for.
    if (Check(LAUNCH_TYPE::FIRST_DO) && Strings::ToLower(key) == Strings::ToLower(m_String) &&
        (!animator || m_AnimationID.empty() || animator->Playing(m_AnimationID)))
        Play(m_AI.Get(), m_Pos);
}

void KSPlayEffectRandomAgent::Play(Component* acting, Vec3 position)
{
    const std::vector<KSIPlayEffectAgent*> group = m_Group ? On(*m_Group) : std::vector<KSIPlayEffectAgent*>();
    if (group.empty())
        return;
    KSIPlayEffectAgent* const picked = group[static_cast<std::size_t>(Chance::Below(static_cast<int>(group.size())))];
    // The group may be the agent's own object, and picking itself would recurse. Such a draw plays
    // nothing: with three agents including this one, that is one time in three. The picked agent
    // still applies its own launch type and condition.
    if (picked != this)
        picked->CheckAndPlay(m_LaunchType, acting, position);
}
