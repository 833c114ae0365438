/*
 * Spawns effects from templates and passes the events of skills and buffs on to their agents.
 * OnCreate builds the map from id to agent holder that the check and stop methods look up. For
 * spawning, PlayAt builds on Play and Play on Start. Play also adds KSAutoDestoryEffect, which
 * polls the new object and destroys it once nothing on it plays.
 */
#include "battle/effects/battle_effect.h"

#include "base/format.h"
#include "base/log.h"
#include "base/numbers.h"
#include "battle/scene/unit_view.h"
#include "engine/animation/animator.h"
#include "engine/effects/particle_system.h"

REGISTER_COMPONENT(KSBattleEffect, "BattleEffects");

void KSBattleEffect::OnCreate()
{
    // The first instance stays in charge; a later one removes itself without reading any agents.
    if (Instance)
        return Destroy(this);
    Instance = *this;
    for (std::size_t index = 0; m_PlayEffectAgentsRoot && index < m_PlayEffectAgentsRoot->ChildCount(); ++index) {
        SceneObject& holder = m_PlayEffectAgentsRoot->Child(index);
        // A name that isn't a number becomes 0, and 0 is never registered, so such children are
        // passed over.
        const std::int64_t id = Numbers::ParseInt64(holder.Name()).value_or(0);
        // Of two children with the same id, the first keeps it and the second is only logged.
        if (HasAgents(id))
            Log::Error(Format("[KSBattleEffect] PlayEffectAgents same key [{0}] found.", id));
        else if (id != 0 && holder.Get<KSIPlayEffectAgent>())
            m_PlayEffectAgentsDic[id] = holder;
    }
}

void KSBattleEffect::CheckPlayEffectAgent(std::int64_t id, KSIPlayEffectAgent::LAUNCH_TYPE type, UnitView* unit,
                                          Vec3 position) const
{
    if (const auto found = m_PlayEffectAgentsDic.find(id); found != m_PlayEffectAgentsDic.end()) {
        // One holder can carry several agents, and each of them is told. An id without a holder
        // does nothing.
        for (KSIPlayEffectAgent* const agent : KSIPlayEffectAgent::On(*found->second))
            agent->CheckAndPlay(type, unit, position);
    }
}

void KSBattleEffect::StopPlayEffectAgent(std::int64_t id, UnitView* unit) const
{
    if (const auto found = m_PlayEffectAgentsDic.find(id); found != m_PlayEffectAgentsDic.end()) {
        for (KSIPlayEffectAgent* const agent : KSIPlayEffectAgent::On(*found->second))
            agent->Stop(unit);
    }
}

SceneObject* KSBattleEffect::Start(const Asset<Template>& effect, SceneObject* parent)
{
    // Each spawn goes through Keep, so the template stays held after the caller lets go of it.
    // Without a parent the effect goes below this component's object.
    return Keep(effect) ? &Instantiate(*effect, parent ? parent : &Object()) : nullptr;
}

SceneObject* KSBattleEffect::Play(const Asset<Template>& effect, SceneObject* parent)
{
    SceneObject* const spawned = Start(effect, parent);
    if (spawned)
        spawned->Add<KSAutoDestoryEffect>();
    return spawned;
}

SceneObject* KSBattleEffect::PlayAt(const Asset<Template>& effect, Vec3 position, float scale)
{
    SceneObject* const spawned = Play(effect);
    if (spawned) {
        spawned->Position(position);
        spawned->Scale(Vec3(scale));
    }
    return spawned;
}

SceneObject* KSBattleEffect::PlayAt(std::string_view effect, Vec3 position, float scale)
{
    return PlayAt(LoadAsset<Template>(effect), position, scale);
}

Asset<Template> KSBattleEffect::Keep(Asset<Template> effect)
{
    // The set holds a template once, however often it is played.
    m_RetainedTemplates.insert(effect);
    return effect;
}

void KSBattleEffect::EnableBossRushEffect(Vec3 position)
{
    // Moved before it is shown, so that it doesn't appear at its previous place first.
    if (m_BossRushEffect)
        m_BossRushEffect->WorldPosition(position + Vec3(0, 0.1f, 0));
    SetActive(m_BossRushEffect, true);
}

bool KSAutoDestoryEffect::IsAnyLoop() const
{
    const auto loops = [](const Animator* animator) {
        // An animator without a playing clip counts as not looping.
        return animator->PlayingClip() && animator->PlayingClip()->Loops();
    };
    // One looping particle system or animator is enough.
    return std::ranges::any_of(Object().GetInChildren<ParticleSystem>(), &ParticleSystem::Loop) ||
           std::ranges::any_of(Object().GetInChildren<Animator>(), loops);
}

bool KSAutoDestoryEffect::IsPlaying() const
{
    return ParticlesPlaying(Object()) ||
           std::ranges::any_of(Object().GetInChildren<Animator>(), [](const Animator* one) { return one->Playing(); });
}

Routine KSAutoDestoryEffect::CoDestroyWhenFinished()
{
    // Waiting comes before the first check, which gives the effect a second to start. One that
    // ends after 1.2 seconds goes at about 2, and one that loops keeps this running.
    do
        co_await Seconds(1);
    while (IsPlaying());
    Destroy(&Object());
}
