/*
 * Carries an event to the effect agents on an object. PlayAll() collects the agents with On() and
 * offers the event to each through CheckAndPlay(), which calls the subclass's Play() only if
 * Check() accepts the launch type and the state of the battle. StopAll() takes the same agents but
 * asks for no check, so an agent must cope with a Stop() that had no Play() before it.
 */
#include "battle/effects/effect_agent_base.h"

#include "battle/battle_module.h"

EnumNames Names(KSIPlayEffectAgent::LAUNCH_TYPE)
{
    // Only the position links a name to its value, so these lists must keep the order of the
    // enumerators.
    return {"FIRST_DO", "FINAL_DO", "BUFF_RESET", "BUFF_ACCUMULATE", "DO_LOGIC1", "DO_LOGIC2", "DO_LOGIC3"};
}

EnumNames Names(KSIPlayEffectAgent::COND_TYPE) { return {"DIRECT", "DOUBLE_EXTRA_TIME", "EXTRA_TIME"}; }

EnumNames Names(KSIPlayEffectAgent::POSITION_TYPE)
{
    return {"AT_AI_TRANSFORM",
            "FOLLOW_AI_TRANSFORM",
            "AT_AI_POSITION",
            "AT_AI_POSITION_XY",
            "AT_HIT_POSITION",
            "AT_PROJECT_POSITION",
            "AT_TARGET_POSITION",
            "AT_TARGET_HIT_POSITION",
            "AT_TARGET_PROJECT_POSITION",
            "AT_SKILL_TARGET_POSITION",
            "AT_FUSION_CORE_CENTER",
            "FOLLOW_HIT_POSITION",
            "FOLLOW_PROJECT_POSITION",
            "AT_HEAD_POSITION",
            "FOLLOW_HEAD_POSITION",
            "AT_SUMMON_POSITION_1",
            "AT_SUMMON_POSITION_2",
            "AT_SUMMON_POSITION_3",
            "AT_TARGET_SUMMON_POSITION_1",
            "AT_TARGET_SUMMON_POSITION_2",
            "AT_TARGET_SUMMON_POSITION_3",
            "FOLLOW_SUMMON_POSITION_1",
            "FOLLOW_SUMMON_POSITION_2",
            "FOLLOW_SUMMON_POSITION_3",
            "AT_ALLY_RANGE_POSITION",
            "AT_ENEMY_RANGE_POSITION"};
}

std::vector<KSIPlayEffectAgent*> KSIPlayEffectAgent::On(const SceneObject& holder)
{
    std::vector<KSIPlayEffectAgent*> agents;
    for (const auto& component : holder.Components()) {
        // The cast also finds subclasses and skips the object's other components.
        if (auto* const agent = dynamic_cast<KSIPlayEffectAgent*>(component.get()))
            agents.push_back(agent);
    }
    return agents;
}

void KSIPlayEffectAgent::PlayAll(const SceneObject& holder, LAUNCH_TYPE type, Component* acting, Vec3 position)
{
    // On() returns a list of its own, so an agent may add components to the holder while it plays.
    for (KSIPlayEffectAgent* const agent : On(holder))
        agent->CheckAndPlay(type, acting ? acting : agent, position);
}

void KSIPlayEffectAgent::StopAll(const SceneObject& holder, Component* acting)
{
    for (KSIPlayEffectAgent* const agent : On(holder))
        agent->Stop(acting ? acting : agent);
}

bool KSIPlayEffectAgent::Check(LAUNCH_TYPE type) const
{
    if (type != m_LaunchType)
        return false;
    using State = WLBattle::State;
    // Without a battle the state counts as NORMAL, and only DIRECT agents play.
    const State state = WLBattle::Instance ? WLBattle::Instance->gameState() : State::NORMAL;
    // EXTRA satisfies all three conditions. DOUBLE satisfies DIRECT and DOUBLE_EXTRA_TIME, but not
    // EXTRA_TIME.
    return m_CondType == COND_TYPE::DIRECT || state == State::EXTRA ||
           (m_CondType == COND_TYPE::DOUBLE_EXTRA_TIME && state == State::DOUBLE);
}

void KSIPlayEffectAgent::CheckAndPlay(LAUNCH_TYPE type, Component* acting, Vec3 position)
{
    if (Check(type))
        Play(acting, position);
}
