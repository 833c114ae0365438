/*
 * Runs one unit's life as a state machine, one frame per Work() call. Work() counts down the birth
 * clip and the deploy delay, then runs the current state and after it the GLOBAL state, which
 * stays active beside it. ChangeState() leaves one state and enters the next, and
 * GlobalStateCheckCondition() feeds events to GLOBAL. Every removal passes through
 * WillBeDestroy(), which hands back what the unit holds in the battle: its birth count, grid
 * cells, bonds, buffs and turn.
 */
#include "simulation/units/unit.h"

#include "base/format.h"
#include "base/log.h"
#include "simulation/battle_simulation.h"

namespace {

// In the command set a unit keeps its turn, or its place in the queue, only in these.
bool IsStateOfTurn(StateID state)
{
    using enum StateID;
    return state == WAITING_ATTACK || state == JUMP || state == PERFORM_ATTACK || state == PERFORM_ATTACK_N2F ||
           state == CAMERA;
}

} // namespace

KSWardlineAI::KSWardlineAI(BattleSimulation& battle, const UnitData& data, const Origin& origin, int sid)
    : Battle(battle), Data(data), SID(sid), PlayerID(origin.PlayerID), Level(origin.Level), MaxLevel(origin.MaxLevel),
      LevelRatio(KSWLAIManager::ConvertLevelRatio(Level, MaxLevel)), Card(origin.Card),
      SpecialAbility(origin.SpecialAbility), LocateIdx(origin.LocateIdx), Position(origin.Position),
      Facing(FVector3::Forward.ForSide(Side())), DeployTime(origin.DeployTime), BlockedCells(origin.BlockedCells)
{
    // Level 1 gives MinHP itself. With MinHP 100 and HpMultiplier 0.5, level 3 gives 100 * 1.5^2 =
    // 225.
    HP.Current = HP.Maxmal = (data.MinHP * FInt32::Pow(1 + data.HpMultiplier, Level - 1)).ToInt();
    HitSpeed.Maxmal = data.HitSpeed;
    ExistTime = FInt32(data.MinExistTime + (data.MaxExistTime - data.MinExistTime) * LevelRatio.ToDouble());
    m_PredicNodes.reserve(16);
    for (std::size_t state = 0; state < StateCount; ++state)
        m_States[state].Initial(*this, static_cast<StateID>(state));
}

void KSWardlineAI::Initial()
{
    for (const SkillData* const skill : Data.Skills)
        Skills.CreateSkill(skill);
    // Instant skills wait until the whole table is filled, so a cast finds all of the unit's
    // skills.
    Skills.CastInstantSkills();
    GlobalStateCheckCondition(CondType::INITIAL);
}

bool KSWardlineAI::IsGoal() const { return LocateIdx >= 0 && Data.UnitType != KSGlobalEnum::UNIT_TYPE::EMPTY; }

std::optional<FVector3> KSWardlineAI::SummonPoint(int point) const
{
    const std::optional<FVector3>& offset = Data.SummonPoints[point];
    return offset ? std::optional(Position + offset->ForSide(Side())) : std::nullopt;
}

void KSWardlineAI::Work()
{
    if (m_BirthTimeLeft)
        AdvanceBirth();
    // Copied each frame, as the vehicle moves on its own. Without a vehicle, Carrier() is the unit
    // itself and nothing changes.
    if (IsPassenger)
        Position = Carrier().Position;
    if (DeployTime > 0)
        DeployTime = FInt32::Max(0, DeployTime - KSGlobalDefine::GAME_FRAME_FIXED_SECONDS);

    if (DeployTime <= 0) {
        // The flag is still set only if no ChangeState() entered a state during the delay.
        if (m_CurrentStateNeedFirstDo)
            EnterState();
        if (std::exchange(m_GlobalStateNeedFirstDo, false))
            StateOf(StateID::GLOBAL).FirstDo();
        // m_State is read after the entry above, so if FirstDo() switched states, the new one runs
        // in this frame.
        StateOf(m_State).Do();
        StateOf(StateID::GLOBAL).Do();
    }
    Buffs.DropEnded();
    if (!m_PredicNodes.empty())
        AgePredictions();
}

void KSWardlineAI::Birth()
{
    // A removed unit has already passed EndBirth(); starting a birth now could leave the count
    // open.
    if (IsDeadOrWillDestroy())
        return;
    Battle.Units.StartBirth();
    m_BirthTimeLeft = Data.State(StateID::BIRTH).Clip.Length;
    ChangeState(StateID::BIRTH);
}

void KSWardlineAI::AdvanceBirth()
{
    if ((*m_BirthTimeLeft -= KSGlobalDefine::GAME_FRAME_FIXED_SECONDS) > 0)
        return;
    // The birth is over even if another state interrupted the clip, but only a unit still in BIRTH
    // is sent on.
    EndBirth();
    if (m_State == StateID::BIRTH)
        ChangeState(StateID::SEARCH_MOVE);
}

void KSWardlineAI::EndBirth()
{
    // Clearing the time first makes a repeated call harmless, so each StartBirth() is matched
    // once.
    if (std::exchange(m_BirthTimeLeft, std::nullopt))
        Battle.Units.EndBirth();
}

void KSWardlineAI::ChangeState(StateID state)
{
    if (!HasState(state))
        return Log::Error(Format("AI[{0}] No Match State[{1}]", Data.Serial, StateName(state)));
    if (IsDeadOrWillDestroy())
        return;

    StateOf(m_State).FinalDo();
    // Leaving a state can cast a skill, which may force another state on the unit. Only death overrides that.
    if (StateOf(m_State).IsEntered() || IsDeadOrWillDestroy()) {
        // The repeated call leaves whatever state the nested change put in place. For a unit
        // already dead it returns at the check above.
        if (state == StateID::DEATH)
            ChangeState(state);
        return;
    }
    if (!IsStateOfTurn(state))
        Battle.Units.ReleaseTurn(*this);
    m_State = state;
    EnterState();
    // FirstDo() may have changed the state again, so this reports the state the unit is in now.
    Buffs.AIChangeState(IsBeingPushed());
}

void KSWardlineAI::EnterState()
{
    m_CurrentStateNeedFirstDo = false;
    const bool keepsPose = IsFrozen() && m_State != StateID::DEATH;
    Battle.Emit({.Type = BattleEvent::Kind::StateEntered,
                 .Unit = this,
                 .Value = static_cast<int>(m_State),
                 .Name = keepsPose ? std::string_view() : Data.State(m_State).Clip.Name});
    StateOf(m_State).FirstDo();
}

void KSWardlineAI::GlobalStateCheckCondition(CondType event, std::int64_t id)
{
    StateOf(StateID::GLOBAL).CheckCondition(event, id);
}

void KSWardlineAI::PushBack(FVector3 velocity, FInt32 seconds)
{
    // Both values are stored before the event, because the logic that answers it may read them.
    PushBackDir = velocity;
    PushBackTime = seconds;
    GlobalStateCheckCondition(CondType::PUSHBACK);
}

void KSWardlineAI::Death()
{
    IsDead = true;
    Battle.Emit({.Type = BattleEvent::Kind::UnitDied, .Unit = this});
    WillBeDestroy();
    Skills.CastSkill(SKILL_TRIGGER::TRIGGER_KILLED);
    GlobalStateCheckCondition(CondType::DEATH);
}

void KSWardlineAI::WillBeDestroy()
{
    // Set first, so that a ChangeState() or RecoveryHP() called back from the steps below returns
    // at once.
    WillDestroy = true;
    EndBirth();
    if (const auto cells = std::exchange(BlockedCells, std::nullopt))
        Battle.Grid.RemoveFromGrid(*cells);
    Bonds.Release();
    Buffs.RemoveAllBuff();
    StateOf(StateID::GLOBAL).FinalDo();
    Battle.Units.ReleaseTurn(*this);
}

void KSWardlineAI::AddToHash(StateHash& hash) const
{
    // The target goes in by SID, not by pointer, since addresses differ between runs; -1 stands
    // for no target.
    hash.Add(SID, Data.Serial, m_State, StandardStateID, Position, HP.Current, HP.Maxmal, m_PredictedDamage);
    hash.Add(HitSpeed.Current, HitCount, DeployTime, CommandGive, IsPassenger, Target() ? Target()->SID : -1);
    m_States[static_cast<std::size_t>(m_State)].AddToHash(hash);
    Walker.AddToHash(hash);
    Skills.AddToHash(hash);
    Buffs.AddToHash(hash);
    Bonds.AddToHash(hash);
}
