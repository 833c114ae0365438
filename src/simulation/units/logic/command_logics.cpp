/*
 * Runs a battle in turns. Gauges fill side by side, full units queue, and the one at the front
 * takes the single turn that CommandWait() names. It then settles a target and a command, jumps if
 * the command is melee, strikes at the clip's marks and goes back. CommandGive carries the phase
 * between the states: it is cleared after the last strike, and from then on IsMeleeCommand alone
 * decides the way back.
 */
#include "simulation/units/logic/command_logics.h"

#include "base/format.h"
#include "base/log.h"
#include "simulation/battle_simulation.h"
#include "simulation/units/skills/snapshot.h"

namespace {

constexpr auto NormalAttack = SKILL_TRIGGER::TRIGGER_ATTACK;
constexpr auto SpecialSkill = SKILL_TRIGGER::TRIGGER_ACTION;
constexpr auto NoCommand = SKILL_TRIGGER::TRIGGER_NONE;

StateID PerformStateOf(const KSWardlineAI& unit)
{
    return unit.CommandGive == SpecialSkill ? StateID::PERFORM_ATTACK_N2F : StateID::PERFORM_ATTACK;
}

StateID StateAfterAction(const KSWardlineAI& unit)
{
    return unit.IsMeleeCommand ? StateID::JUMP : StateID::SEARCH_MOVE;
}

} // namespace

void KSActionWaitLogic::FirstDo()
{
    m_Unit->StandardStateID = m_State;
    // A unit that TakeTurn() sent back as slowed has -1 here and keeps its gauge. FinalDo() resets
    // that, so the gauge is carried over once; otherwise filling starts again from 0.
    if (m_Unit->HitSpeed.Minimal == 0)
        m_Unit->HitSpeed.Current = 0;
}

void KSActionWaitLogic::DoLogic()
{
    KSWLAIManager& units = m_Battle->Units;
    if (units.CommandWait() || !units.WaitAllBirth() || m_Battle->IsBattleFinish())
        return;
    FInt32& gauge = m_Unit->HitSpeed.Current;
    gauge += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
    if (const FInt32 full = m_Unit->FinalHitSpeed(); full <= gauge) {
        // The excess isn't kept. Equality is enough for TakeTurn(), so only a FinalHitSpeed() that
        // grows in the queue sends the unit back.
        gauge = full;
        units.ActionWaitQueueAdd(*m_Unit);
        ChangeState(StateID::WAITING_ATTACK);
    }
}

void KSActionWaitLogic::FinalDo() { m_Unit->HitSpeed.Minimal = 0; }

void KSActionCommandLogic::DoLogic()
{
    KSWLAIManager& units = m_Battle->Units;
    if (m_Battle->IsBattleFinish())
        return units.ReleaseTurn(*m_Unit);
    if (units.CommandWait() != m_Unit && (units.CommandWait() || !TakeTurn()))
        return;

    // The target is reselected every frame: the player may tap another one.
    KSWardlineAI* const target = StandardSearchTarget();
    if (!target)
        return ChangeState(StateID::SEARCH_MOVE); // passes
    m_Unit->SetTarget(target);

    SKILL_TRIGGER& command = m_Unit->CommandGive;
    if (command == SpecialSkill && !m_Unit->Skills.CheckCondition(SpecialSkill))
        command = NoCommand;
    if (command == NoCommand && ShouldAutoSelect())
        command = m_Unit->Skills.CheckCondition(SpecialSkill) ? SpecialSkill : NormalAttack;
    if (command == NoCommand)
        Tick();
    else
        TakeCommand();
}

bool KSActionCommandLogic::TakeTurn()
{
    KSWLAIManager& units = m_Battle->Units;
    const UnitList& queue = units.ActionWaitQueue();
    if (std::ranges::find(queue, m_Unit) == queue.end()) {
        Log::Error("[KSActionCommandLogic::DoLogic] failed to get unit from queue.");
        ChangeState(StateID::SEARCH_MOVE);
        return false;
    }
    // With a gauge of 2 and a FinalHitSpeed() risen to 3, the unit leaves and fills on from 2.
    // This comes before the check for the front, so it applies to units further back too.
    if (m_Unit->FinalHitSpeed() > m_Unit->HitSpeed.Current) { // slowed while it was queued
        m_Unit->HitSpeed.Minimal = -1;
        ChangeState(StateID::SEARCH_MOVE);
        return false;
    }
    if (queue.front() != m_Unit)
        return false;

    // Reached once per turn, at the front of the queue: skills and buffs age by a turn here, which
    // may itself move the unit to another state.
    m_Unit->Skills.Calculate();
    m_Unit->Buffs.DoBuff();
    if (HasLeftState())
        return false;
    // Checked after the ageing, so a frozen unit's buffs count the turn that it loses.
    if (m_Unit->IsFrozen()) {
        ChangeState(StateID::SEARCH_MOVE);
        return false;
    }
    m_Unit->SetTarget(nullptr);
    units.StartTurn(*m_Unit);
    return true;
}

KSWardlineAI* KSActionCommandLogic::StandardSearchTarget()
{
    KSWardlineAI* const taunter = m_Unit->HiTarget();
    if (taunter && taunter->IsCanBeTarget())
        return taunter;

    BattlePlayer& player = m_Battle->Player(m_Unit->PlayerID);
    if (player.FocusTarget && player.FocusTarget->IsCanBeTarget())
        return player.FocusTarget;

    KSWardlineAI* target = nullptr;
    for (const auto type : {KSGlobalEnum::UNIT_TYPE::BUILDING, KSGlobalEnum::UNIT_TYPE::ARMY})
        target = m_Unit->SearchTargetByAdvantage(m_Battle->Units.OfType(m_Unit->EnemySide(), type), target);
    // A human player's units stay on the marked enemy; the AI's reselect each time.
    if (!taunter && !player.IsAI)
        player.FocusTarget = target;
    return target;
}

// Counts a missed turn as a side effect. That happens once per turn, since true makes DoLogic()
// set a command at once. A timeout of 0 or less never runs out.
bool KSActionCommandLogic::ShouldAutoSelect()
{
    BattlePlayer& player = m_Battle->Player(m_Unit->PlayerID);
    if (player.IsAuto || m_Unit->Data.UnitType == KSGlobalEnum::UNIT_TYPE::EMPTY ||
        !m_Unit->Skills.GetSkill(NormalAttack))
        return true;
    const FInt32 timeout = m_Battle->TimeToChoose(m_Unit->PlayerID);
    const bool isMissed = timeout > 0 && m_AccTime >= timeout;
    player.MissedTurns += isMissed;
    return isMissed;
}

void KSActionCommandLogic::TakeCommand()
{
    using enum BattleEvent::Kind;
    const SKILL_TRIGGER command = m_Unit->CommandGive;
    const KSUnitSkill* const skill = m_Unit->Skills.GetSkill(command);
    if (!skill) {
        Log::Error(
            Format("[KSActionCommandLogic::DoLogic] trigger condition {0} skill not found", static_cast<int>(command)));
        return ChangeState(StateID::SEARCH_MOVE);
    }
    m_Unit->IsMeleeCommand = m_Unit->Skills.IsMelee(command);

    BattleEvent event{.Type = CommandTaken,
                      .Unit = m_Unit,
                      .Other = m_Unit->Target(),
                      .Serial = skill->Data.Serial,
                      .Value = static_cast<int>(command)};
    m_Battle->Emit(event);
    if (skill->Data.HasCamera) {
        event.Type = SkillCameraStarted;
        m_Battle->Emit(event);
    }
    ChangeState(m_Unit->IsMeleeCommand ? StateID::JUMP : PerformStateOf(*m_Unit));
}

void KSJumpLogic::FirstDo()
{
    // The same logic serves both ways: a cleared command means that the unit has acted and jumps
    // back.
    const bool isBack = m_Unit->CommandGive == NoCommand;
    m_Battle->Emit({.Type = BattleEvent::Kind::Jump, .Unit = m_Unit, .Other = isBack ? nullptr : m_Unit->Target()});
}

void KSJumpLogic::DoLogic()
{
    if (Tick() >= Clip().Length)
        ChangeState(m_Unit->CommandGive == NoCommand ? StateID::SEARCH_MOVE : PerformStateOf(*m_Unit));
}

void KSActionPerformLogic::FirstDo()
{
    m_Hits = 0;
    m_PreSkill = nullptr;
    m_MissileLength = 0;
    const KSUnitSkill* const skill = m_Unit->Skills.GetSkill(m_Unit->CommandGive);
    m_HasCamera = skill && skill->Data.HasCamera;
}

void KSActionPerformLogic::DoLogic()
{
    Tick();
    // At most one hit a frame; marks that lie closer together are struck in the following frames.
    if (m_Hits < Clip().Marks.size() && m_AccTime >= Clip().Marks[m_Hits])
        Strike();
    if (!HasLeftState() && m_Hits == Clip().Marks.size() && m_AccTime >= Clip().Length + m_MissileLength) {
        // Cleared before the state changes, since KSJumpLogic reads it to tell the way back.
        m_Unit->CommandGive = NoCommand;
        ChangeState(m_HasCamera ? StateID::CAMERA : StateAfterAction(*m_Unit));
    }
}

void KSActionPerformLogic::Strike()
{
    SkillTable& skills = m_Unit->Skills;
    const SKILL_TRIGGER command = m_Unit->CommandGive;
    const KSWardlineAI* const target = m_Unit->Target();
    static const std::vector<KSWLBuff*> none;
    // Taken before the cast, so that buffs which this hit puts on the target don't count.
    const Snapshot<KSWLBuff> buffsOfTarget(target && !target->IsDeadOrWillDestroy() ? target->Buffs.List() : none);

    m_Battle->Emit(
        {.Type = BattleEvent::Kind::ActionHit, .Unit = m_Unit, .Other = target, .Value = static_cast<int>(++m_Hits)});
    if (m_Hits == 1) {
        // Only a normal attack borrows the skill of a range buff; that skill then also leads the
        // combo.
        const SkillData* const lent = command == NormalAttack ? m_Unit->Buffs.HasRangeBuff() : nullptr;
        skills.CastSkill(command, lent);
        m_PreSkill = lent ? skills.GetSkill(*lent) : skills.GetSkill(command);
        if (command == SpecialSkill)
            skills.Reset(SpecialSkill);
    } else if (m_PreSkill) {
        // Each combo skill inherits the spot that the first one aimed at. When the chain ends
        // m_PreSkill is null, and later marks still emit a hit but cast nothing more from it.
        const FVector3 position = m_PreSkill->TargetPos;
        if ((m_PreSkill = m_PreSkill->ComboSkill())) {
            m_PreSkill->TargetPos = position;
            m_PreSkill->Cast();
        }
    }
    for (const KSWLBuff* const buff : buffsOfTarget)
        skills.TriggerAttackResultSkill({.OwnBuff = &buff->Data});

    // A projectile 6 units from its goal at speed 10 adds 0.6 to the clip's length. Height is left
    // out of the distance.
    if (m_Hits == Clip().Marks.size() && m_PreSkill && m_PreSkill->Data.Projectile)
        m_MissileLength =
            FVector3::DistanceXZ(m_Unit->Position, m_PreSkill->TargetPos) / m_PreSkill->Data.Projectile->Speed;
}

void KSActionPerformLogic::FinalDo()
{
    // Offers cooldown skills a cast once per action; the real-time set does so every frame in
    // KSSkillCheckLogic.
    m_Unit->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_CD);
    m_Unit->Skills.PostDoScope();
}

void CameraWaitLogic::DoLogic()
{
    if (Tick() < Clip().Length)
        return;
    m_Battle->Emit({.Type = BattleEvent::Kind::SkillCameraEnded, .Unit = m_Unit});
    ChangeState(StateAfterAction(*m_Unit));
}
