/*
 * Drives units in real time. A search logic picks a target each frame, moves towards it if it can,
 * and stores it only once it is in range, which starts the wait for the attack. The waiting state
 * holds until HitCount is 0, the performing state fires and sets HitCount anew, and
 * KSSkillCheckLogic counts it down in between. Casting a skill can change the unit's state, so the
 * logics check HasLeftState() before they go on.
 */
#include "simulation/units/logic/field_logics.h"

#include "simulation/battle_simulation.h"

namespace {

using KSGlobalEnum::UNIT_MOVE_TYPE;
using KSGlobalEnum::UNIT_TARGET;
using KSGlobalEnum::UNIT_TYPE;
using Within = KSWardlineAI::Within;

void SearchType(const KSWardlineAI& unit, UNIT_TYPE type, KSWardlineAI::Nearest& best, Within within)
{
    unit.SearchTarget(unit.Battle.Units.OfType(unit.EnemySide(), type), best, within);
}

void SearchReachable(const KSWardlineAI& unit, KSWardlineAI::Nearest& best, Within within)
{
    const KSWLAIManager& units = unit.Battle.Units;
    if (unit.Data.AirFire != KSGlobalEnum::UNIT_ATTACK::GROUND)
        unit.SearchTarget(units.OfMoveType(unit.EnemySide(), UNIT_MOVE_TYPE::FLY), best, within);
    unit.SearchTarget(units.OfMoveType(unit.EnemySide(), UNIT_MOVE_TYPE::GROUND), best, within);
}

// CORE_BUILD looks at buildings, CORE_MAIN at cores and CORE at both; other types take what
// SearchReachable() finds. The searches share one best, so the nearest wins across lists.
KSWardlineAI* SearchByTargetsType(const KSWardlineAI& unit, Within within)
{
    KSWardlineAI::Nearest best;
    const UNIT_TARGET type = unit.Data.TargetsType;
    const bool buildings = type == UNIT_TARGET::CORE_BUILD || type == UNIT_TARGET::CORE;
    const bool cores = type == UNIT_TARGET::CORE_MAIN || type == UNIT_TARGET::CORE;
    if (buildings)
        SearchType(unit, UNIT_TYPE::BUILDING, best, within);
    if (cores)
        SearchType(unit, UNIT_TYPE::CORE, best, within);
    if (!buildings && !cores)
        SearchReachable(unit, best, within);
    return best.Unit;
}

KSWardlineAI* TargetableTaunter(const KSWardlineAI& unit)
{
    KSWardlineAI* const taunter = unit.HiTarget();
    return taunter && taunter->IsCanBeTarget() ? taunter : nullptr;
}

// Drops a target that can't be attacked any more.
KSWardlineAI* KeepTarget(KSWardlineAI& unit)
{
    if (unit.Target() && !unit.Target()->IsCanBeTarget())
        unit.SetTarget(nullptr);
    return unit.Target();
}

void FaceTarget(KSWardlineAI& unit, const LogicData& data)
{
    // On the same spot there is no direction to face, so the unit keeps its facing.
    if (data.FaceingToTarget && unit.Target() && unit.Target()->Position != unit.Position)
        unit.Facing = unit.Target()->Position - unit.Position;
}

} // namespace

KSWardlineAI* SearchLogic::StandardSearchTarget(const KSWardlineAI& unit)
{
    if (KSWardlineAI* const taunter = TargetableTaunter(unit))
        return taunter;
    for (const Within within : {Within::AttackRange, Within::AlertRange}) {
        if (KSWardlineAI* const target = SearchByTargetsType(unit, within))
            return target;
    }
    KSWardlineAI::Nearest core;
    // Ignores TargetsType and range, so even a unit that targets only buildings ends up heading
    // for a core.
    SearchType(unit, UNIT_TYPE::CORE, core, Within::Anywhere);
    return core.Unit;
}

void SearchLogic::FirstDo()
{
    m_Unit->StandardStateID = m_State;
    m_Unit->MoveTime = 0;
}

void SearchLogic::FinalDo() { m_Unit->MoveTime = 0; }

void SearchLogic::Chase(KSWardlineAI& target, UNIT_MOVE_TYPE moveType)
{
    m_Unit->MoveTime += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
    m_Unit->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_MOVE);
    // Moving or attacking after a move skill has changed the state would act for a state that has
    // ended.
    if (HasLeftState())
        return;
    UnitWalker& walker = m_Unit->Walker;
    if (moveType == UNIT_MOVE_TYPE::GROUND) {
        walker.PathFind(walker.GetNearlestGridPos(target));
        walker.PathMove();
    } else if (moveType == UNIT_MOVE_TYPE::FLY) {
        walker.FlyMove(walker.GetNearlestGridPos(target));
    }
    AttackIfInRange(&target);
}

void SearchLogic::AttackIfInRange(KSWardlineAI* target, StateID waitingState)
{
    // Starts half a unit inside the range that KSAttackLogic holds: with a range of 5, attacks
    // start at 4.5 and go on up to 5.
    if (target && m_Unit->CheckAttackRange(*target, FInt32::Half)) {
        m_Unit->SetTarget(target);
        ChangeState(waitingState);
    }
}

KSWardlineAI* SearchLogic::NearestInAlertRange() const
{
    KSWardlineAI::Nearest best;
    SearchReachable(*m_Unit, best, Within::AlertRange);
    SearchType(*m_Unit, UNIT_TYPE::CORE, best, Within::AlertRange);
    return best.Unit;
}

void KSSearchMoveLogic::DoLogic()
{
    if (KSWardlineAI* const target = StandardSearchTarget(*m_Unit))
        Chase(*target, m_Unit->Data.FlyUnit);
}

void KSRoyalTowerSearchLogic::DoLogic() { AttackIfInRange(StandardSearchTarget(*m_Unit)); }

void KSRideSearchLogic::DoLogic()
{
    if (m_Unit->Bonds.Vehicle())
        AttackIfInRange(StandardSearchTarget(*m_Unit), StateID::RIDE_WAITING_ATTACK);
    else
        ChangeState(StateID::SEARCH_MOVE);
}

void KSDevilSearchStandLogic::DoLogic()
{
    KSWardlineAI::Nearest found;
    if (KSWardlineAI* const taunter = m_Unit->HiTarget()) {
        // A list of one puts the taunter through the same range check as other enemies. Out of
        // range it is forgotten, and the ordinary search starts in the next frame.
        m_Unit->SearchTarget({&taunter, 1}, found, Within::AlertRange);
        if (!found.Unit)
            m_Unit->SetHiTarget(nullptr);
    } else {
        found.Unit = NearestInAlertRange();
    }
    if (found.Unit)
        ChangeState(StateID::SEARCH_MOVE);
}

void KSDevilSearchMoveLogic::DoLogic()
{
    KSWardlineAI* const taunter = TargetableTaunter(*m_Unit);
    // A taunter is followed at any distance, others only within the alert range. Movement is along
    // the ground whatever the unit's FlyUnit says.
    if (KSWardlineAI* const target = taunter ? taunter : NearestInAlertRange())
        Chase(*target, UNIT_MOVE_TYPE::GROUND);
    else
        ChangeState(StateID::READY);
}

void KSAttackLogic::DoLogic()
{
    // Hysteresis: half a unit more than the range that started the attack, so that a target on the edge doesn't make it
    // flicker.
    const KSWardlineAI* const target = KeepTarget(*m_Unit);
    if (!target || !m_Unit->CheckAttackRange(*target, FInt32::Zero))
        return ChangeState(StateID::SEARCH_MOVE);
    FaceTarget(*m_Unit, Data());
    // HitCount is the cooldown left from the last attack. The unit goes on facing its target
    // meanwhile.
    if (m_Unit->HitCount > 0 || m_Battle->IsBattleFinish())
        return;
    BeforeAttack();
    ChangeState(m_Unit->Buffs.HasRangeBuff() ? StateID::PERFORM_ATTACK_N2F : StateID::PERFORM_ATTACK);
}

void KSSearchAttackLogic::BeforeAttack()
{
    KSWardlineAI* const target = SearchLogic::StandardSearchTarget(*m_Unit);
    // The search can return something far away, such as a core, so the current target stays unless
    // the new one is within the starting range.
    if (target && m_Unit->CheckAttackRange(*target, FInt32::Half))
        m_Unit->SetTarget(target);
}

void KSPerformAttackLogic::DoLogic()
{
    Tick();
    if (!m_HasFired && !Clip().Marks.empty() && m_AccTime >= Clip().Marks.front()) {
        m_HasFired = true;
        // The cooldown counts from the start of the clip: with a FinalHitSpeed() of 1.5 and a hit
        // at 0.4, 1.1 are left. A hit later than 1.5 leaves 0.
        m_Unit->HitCount = FInt32::Max(0, m_Unit->FinalHitSpeed() - m_AccTime);
        m_Battle->Emit({.Type = BattleEvent::Kind::ActionHit, .Unit = m_Unit, .Other = m_Unit->Target(), .Value = 1});
        m_Unit->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_ATTACK, m_Unit->Buffs.HasRangeBuff(), true);
        m_Unit->Buffs.CountAction();
        // The new state must not be overwritten by the clip's end below.
        if (HasLeftState())
            return;
    }
    FaceTarget(*m_Unit, Data());
    if (m_AccTime >= Clip().Length)
        ChangeState(KeepTarget(*m_Unit) ? StateID::WAITING_ATTACK : StateID::SEARCH_MOVE);
}

void KSPerformCastLogic::DoLogic()
{
    FaceTarget(*m_Unit, Data());
    if (Tick() >= Clip().Length) {
        KeepTarget(*m_Unit);
        ChangeState(StateID::SEARCH_MOVE);
    }
}

void KSSkillCheckLogic::DoLogic()
{
    if (!m_Unit->AreSkillChecksEnabled() || m_Battle->IsBattleFinish())
        return;
    // The attack cooldown also stands still while skill checks are off, because of the return
    // above.
    m_Unit->HitCount = FInt32::Max(0, m_Unit->HitCount - KSGlobalDefine::GAME_FRAME_FIXED_SECONDS);
    m_Unit->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_CD);
    m_Unit->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_AREA_CHECK);
}

void AgeingLogic::DoLogic()
{
    if (m_Battle->IsBattleFinish())
        return;
    // Unlike the skill checks, ageing goes on when AreSkillChecksEnabled() is false.
    m_Unit->Skills.Calculate(KSGlobalDefine::GAME_FRAME_FIXED_SECONDS);
    m_Unit->Buffs.DoBuffFrame();
}
