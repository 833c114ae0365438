// One buff on one unit: its age, its cancel counts, and the numbers that its behaviour works with.
#pragma once

#include "simulation/units/buffs/buff_data.h"

class KSWardlineAI;
class StateHash;

class KSWLBuff
{
public:
    KSWLBuff(const BuffData& data, KSWardlineAI& owner, KSWardlineAI* caster, int cardLevel, FInt32 cardLevelRatio);

    const BuffData& Data;
    KSWardlineAI& Owner;
    KSWardlineAI* const Caster;
    const int CardLevel;
    const FInt32 CardLevelRatio;

    // The behaviour's state.
    FInt32 Value;    // what it adds to a stat of the unit
    int Amount = 0;  // hit points: of the full shield, of one recovery step, or added to the maximum
    int Applied = 0; // what is left of the shield; what it has given and will take back

    void FirstDo();
    void DoBuff(); // ages it by one frame's time
    void FinalDo();
    void Reset();
    void Accumulate(const KSWLBuff& other);

    bool Dissolve() const { return m_IsOver; }
    void KillBuff() { m_IsOver = true; }

    // Counts an event on the cancel conditions of its kind.
    void Count(BuffCancel::Event event);
    void OnPushedBack();

    // For the tooltip: its remaining duration in the unit's actions; -1 if actions don't end it.
    int GetAIAction() const;
    // Hides its icon if the unit's next action ends it.
    void HideByAIAcion();
    bool Hide() const { return m_Hide; }

    void AddToHash(StateHash& hash) const;

private:
    FInt32 m_BuffTime;
    FInt32 m_CurrentTime;
    FInt32 m_TriggerTime;
    std::array<int, 4> m_CancelAt{};
    std::array<int, 4> m_CancelCount{};
    bool m_IsOver = false;
    bool m_Hide = false;
};
