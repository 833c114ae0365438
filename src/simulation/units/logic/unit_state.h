// A unit's state machine is data: each state runs a list of logics, which the UnitLogic table names by class.
#pragma once

#include "simulation/state_hash.h"
#include "simulation/units/unit_data.h"

#include <memory>
#include <vector>

class BattleSimulation;
class KSWardlineAI;

// To add a logic: derive from this class and name it in logic_kinds.cpp.
class KSWLBaseLogic
{
public:
    virtual ~KSWLBaseLogic() = default;

    // Enter, update and exit hooks.
    virtual void FirstDo() {}
    virtual void DoLogic() {}
    virtual void FinalDo() {}

    // Logics of the global state also get the unit's events. Those that do nothing else are skipped in a frame.
    virtual void CheckCondition(CondType, std::int64_t /*id*/) {}
    virtual bool IsConditional() const { return false; }

protected:
    const LogicData& Data() const { return *m_Data; }
    bool HasLeftState() const;
    // Enters the usual state, or the table's redirect for it.
    void ChangeState(StateID usual);
    // Adds a frame to the time in the state, and returns that.
    FInt32 Tick() { return m_AccTime += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS; }
    const UnitClip& Clip() const { return *m_Clip; }

    KSWardlineAI* m_Unit = nullptr;
    BattleSimulation* m_Battle = nullptr;
    StateID m_State = StateID::POP;
    FInt32 m_AccTime; // 0 on entry

private:
    friend class KSState;

    const LogicData* m_Data = nullptr;
    const UnitClip* m_Clip = nullptr;
};

class KSState
{
public:
    void Initial(KSWardlineAI& unit, StateID id);

    bool IsEntered() const { return m_IsEntered; }

    void FirstDo();
    void Do()
    {
        // A logic that leaves the state ends its frame.
        for (std::size_t i = 0; i < m_Running.size() && m_IsEntered; ++i)
            m_Running[i]->DoLogic();
    }
    void FinalDo();
    void CheckCondition(CondType event, std::int64_t id);

    void AddToHash(StateHash& hash) const;

private:
    void ShowEffects(bool on) const;

    std::vector<KSWLBaseLogic*> m_Running; // all but the conditional ones
    bool m_IsEntered = false;
    std::vector<std::unique_ptr<KSWLBaseLogic>> m_Logics;
};
