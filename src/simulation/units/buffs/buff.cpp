/*
 * Runs one buff from its creation to its end. The constructor works out the duration and the
 * cancel thresholds and runs the Initial step; then FirstDo starts the buff, DoBuff ages it and
 * FinalDo ends it. KillBuff only sets a flag: an ended buff stays in its BuffHost's list until
 * DropEnded removes it and calls FinalDo, so code that walks the list may meet ended buffs.
 */
#include "simulation/units/buffs/buff.h"

#include "simulation/battle_simulation.h"

#include <algorithm>

namespace {

void RunStep(const KSBuffDo::Step& step, KSWLBuff& buff)
{
    if (step)
        step(buff);
}

void Announce(BattleEvent::Kind kind, const KSWLBuff& buff)
{
    buff.Owner.Battle.Emit({.Type = kind,
                            .Unit = &buff.Owner,
                            .Other = buff.Caster,
                            .Serial = buff.Data.Serial,
                            .Text = buff.Data.IsBuff() ? ETextType::Recover : ETextType::Debuff});
}

} // namespace

KSWLBuff::KSWLBuff(const BuffData& data, KSWardlineAI& owner, KSWardlineAI* caster, int cardLevel,
                   FInt32 cardLevelRatio)
    : Data(data), Owner(owner), Caster(caster), CardLevel(cardLevel), CardLevelRatio(cardLevelRatio),
      m_BuffTime(data.MinDuration + (data.MaxDuration - data.MinDuration) * owner.LevelRatio)
{
    for (std::size_t slot = 0; slot < data.Cancels.size(); ++slot) {
        const BuffCancel& cancel = data.Cancels[slot];
        const FInt32 rounding = slot == 3 ? FInt32::Zero : FInt32::Half; // The last slot rounds down.
        // A count from 2 to 5 at ratio 0.5 gives 2 + 1.5, which becomes 4 in the first three slots
        // and 3 in the last. A result of 0 leaves the slot disabled.
        m_CancelAt[slot] = cancel.Count + ((cancel.CountAtMax - cancel.Count) * cardLevelRatio + rounding).ToInt();
    }
    RunStep(data.Behaviour.Initial, *this);
}

void KSWLBuff::FirstDo()
{
    Announce(BattleEvent::Kind::BuffStarted, *this);
    if (Data.Interval <= 0)
        RunStep(Data.Behaviour.BuffDo, *this);
    if (Data.EndsImmediately)
        KillBuff();
}

void KSWLBuff::DoBuff()
{
    if (m_IsOver)
        return;
    // The interval step comes before the check of the duration, so a step that is due in the
    // buff's last frame still happens. m_TriggerTime restarts from 0, without the excess over the
    // interval.
    if (Data.Interval != 0 && (m_TriggerTime += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS) >= Data.Interval) {
        m_TriggerTime = 0;
        RunStep(Data.Behaviour.BuffDo, *this);
    }
    if ((m_CurrentTime += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS) >= m_BuffTime)
        KillBuff();
}

void KSWLBuff::FinalDo()
{
    Announce(BattleEvent::Kind::BuffEnded, *this);
    RunStep(Data.Behaviour.FinalDo, *this);
    // The skill is tested first, so a buff without one draws no random number.
    if (Data.EndTriggeredSkill && Owner.Battle.NextProb(Data.EndTriggeredProb)) {
        KSUnitSkill& skill = Owner.Battle.Skills.Make<KSUnitSkill>(*Data.EndTriggeredSkill, Owner);
        skill.TargetPos = Owner.Position;
        skill.Cast();
    }
}

void KSWLBuff::Reset()
{
    Announce(BattleEvent::Kind::BuffReset, *this);
    m_CancelCount = {};
    m_CurrentTime = m_TriggerTime = 0;
    RunStep(Data.Behaviour.Reset, *this);
}

void KSWLBuff::Accumulate(const KSWLBuff& other)
{
    constexpr FInt32 Permanent = 3600;

    Announce(BattleEvent::Kind::BuffAccumulated, *this);
    // Two buffs of 5 seconds make one of 10. If either is permanent, the duration stays as it is.
    if (m_BuffTime < Permanent && other.m_BuffTime < Permanent)
        m_BuffTime += other.m_BuffTime;
    // Buffs merge by class and subclass, so their effects can differ; then only the duration
    // grows.
    if (Data.Behaviour.Accumulate && other.Data.Effect == Data.Effect)
        Data.Behaviour.Accumulate(*this, other);
}

void KSWLBuff::Count(BuffCancel::Event event)
{
    for (std::size_t slot = 0; slot < m_CancelAt.size(); ++slot)
        if (Data.Cancels[slot].Type == event && m_CancelAt[slot] > 0 && ++m_CancelCount[slot] >= m_CancelAt[slot])
            KillBuff();
}

void KSWLBuff::OnPushedBack()
{
    if (std::ranges::any_of(Data.Cancels, &BuffCancel::OnPushBack))
        KillBuff();
}

int KSWLBuff::GetAIAction() const
{
    // With a threshold of 3 and 1 action counted this gives 1: the action that ends the buff is
    // left out.
    for (std::size_t slot = 0; slot < m_CancelAt.size(); ++slot)
        if (Data.Cancels[slot].Type == BuffCancel::Event::Action && m_CancelAt[slot] > 0)
            return std::max(m_CancelAt[slot] - m_CancelCount[slot] - 1, 0);
    return -1;
}

void KSWLBuff::HideByAIAcion()
{
    for (std::size_t slot = 0; slot < m_CancelAt.size(); ++slot)
        m_Hide |= Data.Cancels[slot].Type == BuffCancel::Event::Action && m_CancelAt[slot] == m_CancelCount[slot] + 1;
}

void KSWLBuff::AddToHash(StateHash& hash) const
{
    hash.Add(Data.Serial, Value, Amount, Applied, m_CurrentTime, m_CancelCount[0], m_IsOver);
}
