/*
 * Builds a state's logics from its data and drives them through entry, exit and events.
 * Conditional logics are owned like the rest but kept out of the running list, so they only
 * receive events. The entered flag ties the hooks together: FinalDo clears it, which stops a loop
 * still running in FirstDo or Do.
 */
#include "simulation/units/logic/unit_state.h"

#include "simulation/battle_simulation.h"

void KSWLBaseLogic::ChangeState(StateID usual)
{
    m_Unit->ChangeState(m_Data->Redirect[static_cast<std::size_t>(usual)]);
}

bool KSWLBaseLogic::HasLeftState() const { return m_Unit->State() != m_State || m_Unit->IsDeadOrWillDestroy(); }

void KSState::Initial(KSWardlineAI& unit, StateID id)
{
    const StateData& state = unit.Data.State(id);
    for (const LogicData& data : state.Logics) {
        // The running list may keep plain pointers, since the logics stay in place on the heap
        // when the owning vector grows.
        KSWLBaseLogic& logic = *m_Logics.emplace_back(data.Make());
        logic.m_Unit = &unit;
        logic.m_Battle = &unit.Battle;
        logic.m_State = id;
        logic.m_Data = &data;
        logic.m_Clip = &state.Clip;
        if (!logic.IsConditional())
            m_Running.push_back(&logic);
    }
}

void KSState::FirstDo()
{
    // Set before the hooks, because a logic's FirstDo may already leave the state; the logics
    // after it are then not started.
    m_IsEntered = true;
    ShowEffects(true);
    for (std::size_t i = 0; i < m_Running.size() && m_IsEntered; ++i) {
        m_Running[i]->m_AccTime = 0;
        m_Running[i]->FirstDo();
    }
}

void KSState::FinalDo()
{
    // A second exit does nothing.
    if (!std::exchange(m_IsEntered, false))
        return;
    ShowEffects(false);
    for (KSWLBaseLogic* const logic : m_Running)
        logic->FinalDo();
}

void KSState::CheckCondition(CondType event, std::int64_t id)
{
    for (const auto& logic : m_Logics)
        logic->CheckCondition(event, id);
}

void KSState::AddToHash(StateHash& hash) const
{
    for (const KSWLBaseLogic* const logic : m_Running)
        hash.Add(logic->m_AccTime);
}

void KSState::ShowEffects(bool on) const
{
    using enum BattleEvent::Kind;
    for (const KSWLBaseLogic* const logic : m_Running) {
        if (const std::string& effect = logic->m_Data->Effect; !effect.empty())
            logic->m_Battle->Emit(
                {.Type = on ? PlayEffect : StopEffect, .Unit = logic->m_Unit, .Value = on, .Name = effect});
    }
}
