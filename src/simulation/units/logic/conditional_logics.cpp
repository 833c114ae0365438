/*
 * Turns unit events into emitted effects and clips and into state changes. CheckCondition()
 * filters by the event and by an id whose meaning depends on it: a cast's id is compared with
 * Match, while a hit's id is looked up as the attacker's in the unit table.
 */
#include "simulation/units/logic/conditional_logics.h"

#include "simulation/battle_simulation.h"

void KSCondLogic::CheckCondition(CondType event, std::int64_t)
{
    if (event == Data().Event)
        React();
}

void KSCondLogic::React()
{
    PlayEffect();
    // Without a NextState the reaction ends with the effect.
    if (Data().NextState)
        m_Unit->ChangeState(*Data().NextState);
}

void KSCondLogic::PlayEffect() const
{
    if (!Data().Effect.empty())
        m_Battle->Emit({.Type = BattleEvent::Kind::PlayEffect, .Unit = m_Unit, .Name = Data().Effect});
}

void KSCondLogic::PlayAnimation() const
{
    // Frozen and dead units get no clip, though PlayEffect() still serves them.
    if (!Data().Clip.empty() && !m_Unit->IsFrozen() && !m_Unit->IsDead)
        m_Battle->Emit({.Type = BattleEvent::Kind::PlayClip, .Unit = m_Unit, .Name = Data().Clip});
}

void KSCondCastCheckLogic::CheckCondition(CondType event, std::int64_t id)
{
    if (event == CondType::CAST && id == Data().Match)
        React();
}

void KSCondCriticalLogic::CheckCondition(CondType event, std::int64_t)
{
    if (event == CondType::CRITICAL) {
        PlayEffect();
        PlayAnimation();
    }
}

void KSCondHitAnimationLogic::CheckCondition(CondType event, std::int64_t id)
{
    if (event == CondType::HIT && id == 0)
        PlayAnimation();
}

void KSCondHitEffectLogic::CheckCondition(CondType event, std::int64_t id)
{
    const UnitData* const attacker = event == CondType::HIT ? m_Battle->Tables.FindUnit(id) : nullptr;
    // An id that isn't in the table matches nothing.
    if (attacker && static_cast<int>(attacker->SubType) == Data().Match)
        PlayEffect();
}
