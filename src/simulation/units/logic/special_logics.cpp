/*
 * Implements the timed and forced phases of a unit as enter, update and exit hooks. Phases that
 * must not be disturbed switch skill checks off on entry and on again on exit, so both hooks have
 * to run as a pair. Time comes from Tick, which advances the clock as it is read and so may be
 * called only once per frame.
 */
#include "simulation/units/logic/special_logics.h"

#include "simulation/battle_simulation.h"

void KSPopLogic::FirstDo() { m_Unit->EnableSkillChecks(false); }

void KSPopLogic::DoLogic()
{
    if (Tick() >= Clip().Length)
        ChangeState(StateID::SEARCH_MOVE);
}

void KSPopLogic::FinalDo() { m_Unit->EnableSkillChecks(true); }

void KSStandRotLogic::FirstDo()
{
    // The flag is set even for a passenger, which uses up the one turn.
    if (!std::exchange(m_InitRotate, true) && !m_Unit->IsPassenger)
        m_Unit->Facing = FVector3::Forward.ForSide(m_Unit->Side());
}

void KSDevilMoveLogic::FirstDo()
{
    m_Battle->Emit({.Type = BattleEvent::Kind::ForcedMove,
                    .Unit = m_Unit,
                    .Value = 1,
                    .Position = m_Unit->Walker.GetLastPathPos()});
}

void KSDevilMoveLogic::DoLogic()
{
    // A unit that can't walk would never arrive.
    if (!m_Unit->Walker.PathMove() || m_Unit->Walker.FinalMoveSpeed() <= 0 || m_Unit->IsPassenger)
        ChangeState(StateID::READY);
}

void KSDevilMoveLogic::FinalDo() { m_Battle->Emit({.Type = BattleEvent::Kind::ForcedMove, .Unit = m_Unit}); }

void KSPushBackLogic::FirstDo() { m_Unit->EnableSkillChecks(false); }

void KSPushBackLogic::DoLogic()
{
    // This reads the time before the frame's Tick: a push of two frames moves the unit twice and
    // ends in the second. A unit of weight 0 stays put but still waits.
    if (m_AccTime < m_Unit->PushBackTime && m_Unit->Weight != 0) {
        const FVector3 step = m_Unit->PushBackDir * KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
        m_Unit->Position = m_Battle->Grid.ClampToField(m_Unit->Position + step);
    }
    // The command set has no frozen state: there a unit thaws by losing turns.
    if (Tick() >= m_Unit->PushBackTime)
        m_Unit->ChangeState(m_Unit->IsFrozen() && m_Unit->HasState(StateID::FROZEN) ? StateID::FROZEN
                                                                                    : m_Unit->StandardStateID);
}

void KSPushBackLogic::FinalDo() { m_Unit->EnableSkillChecks(true); }

void KSFrozenLogic::DoLogic()
{
    if (!m_Unit->IsFrozen())
        m_Unit->ChangeState(m_Unit->StandardStateID);
}

void KSExistCheckLogic::FirstDo()
{
    m_ExpireTime = m_Unit->ExistTime;
    // 1200 HP over 40 seconds gives 30 a second; 5 HP over 10 still gives 1.
    m_PerSecDamage = std::max(1, (FInt32(m_Unit->HP.Maxmal) / m_ExpireTime).ToInt());
}

void KSExistCheckLogic::DoLogic()
{
    if (m_Unit->ExistTime == 0)
        return;
    // Once the time is over, in every frame.
    if (Tick() < m_ExpireTime) {
        if (m_AccTime <= 1)
            return;
        // Both drop by one second, so the time left is unchanged. A lifetime of 3 drains just past
        // seconds 1 and 2, then in every frame from 3 on.
        m_AccTime -= 1;
        m_ExpireTime -= 1;
    }
    m_Unit->UnderAttack(nullptr, m_PerSecDamage, true, ETextType::None);
}

void KSDeathLogic::FirstDo() { m_Battle->Units.MarkDeadAI(*m_Unit); }
