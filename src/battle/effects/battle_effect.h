// Spawns the battle's effects, and holds the effect agents of skills and buffs: they are on the children of `Agents`,
// each named by the serial of the record whose events it handles.
#pragma once

#include "battle/effects/effect_agent_base.h"
#include "engine/core/assets/templates.h"

#include <map>
#include <set>

class UnitView;

class KSBattleEffect final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Agents", &KSBattleEffect::m_PlayEffectAgentsRoot);
        type.Field("BossRush", &KSBattleEffect::m_BossRushEffect);
    }

    static inline Ref<KSBattleEffect> Instance;

    bool HasAgents(std::int64_t id) const { return m_PlayEffectAgentsDic.contains(id); }
    void CheckPlayEffectAgent(std::int64_t id, KSIPlayEffectAgent::LAUNCH_TYPE type, UnitView* unit,
                              Vec3 position = {}) const;
    void StopPlayEffectAgent(std::int64_t id, UnitView* unit) const;

    // Spawns an effect that lasts until it is destroyed. Without a parent it is a root object. Null without a template.
    SceneObject* Start(const Asset<Template>& effect, SceneObject* parent = nullptr);
    // The same for an effect that removes itself when it has finished.
    SceneObject* Play(const Asset<Template>& effect, SceneObject* parent = nullptr);
    SceneObject* PlayAt(const Asset<Template>& effect, Vec3 position, float scale = 1);
    SceneObject* PlayAt(std::string_view effect, Vec3 position, float scale = 1);

    // Caches a template until the battle ends, so that it is loaded only once.
    Asset<Template> Keep(Asset<Template> effect);

    void EnableBossRushEffect(Vec3 position);
    void DisableBossRushEffect() { SetActive(m_BossRushEffect, false); }

    void OnCreate() override;

private:
    Ref<SceneObject> m_PlayEffectAgentsRoot;
    Ref<SceneObject> m_BossRushEffect;
    std::map<std::int64_t, Ref<SceneObject>> m_PlayEffectAgentsDic;
    std::set<Asset<Template>> m_RetainedTemplates;
};

// Checks once a second whether its object's particles and animations have ended, and then destroys it.
class KSAutoDestoryEffect final : public Component
{
public:
    bool IsAnyLoop() const; // Then it never ends by itself.

    void OnEnable() override { StartTask(CoDestroyWhenFinished()); }

private:
    bool IsPlaying() const;
    Routine CoDestroyWhenFinished();
};
