/*
 * Steps the registered actors: an enabled one updates its kits with their buffs first, then its
 * current state. A buff is shared between the actor's list and those of the kits that it names,
 * and DissolveBUFF() takes it out of them all. The loops over buffs and actors run on copies,
 * which keep the objects alive while hooks change the real lists.
 */
#include "simulation/units/kit_actor.h"

#include <algorithm>

TKit::~TKit()
{
    // Moved out first, so that a Dissolve() that comes back to this kit finds an empty list.
    for (const auto& buff : std::vector(std::move(m_BUFFList)))
        buff->Dissolve();
}

void TKit::Update()
{
    if (!AI)
        return;
    PreBUFF();
    for (const auto& buff : std::vector(m_BUFFList)) // A copy: a buff may dissolve itself.
        buff->Update(*this);
    PostBUFF();
}

void TState::FirstUpdate(TAI&)
{
    if (Animator)
        Animator(AnimationID);
}

void TAI::Update()
{
    if (!IsEnable)
        return;
    for (const auto& [name, kit] : m_KitMap)
        kit->Update();
    if (m_CurrentState)
        m_CurrentState->Update(*this);
}

void TAI::ChangeState(const std::string& name)
{
    const auto found = m_StateMap.find(name);
    if (found == m_StateMap.end())
        return;
    // Entering the current state again is not skipped: it runs LastUpdate() and then
    // FirstUpdate().
    if (m_CurrentState)
        m_CurrentState->LastUpdate(*this);
    m_CurrentState = found->second.get();
    m_CurrentState->FirstUpdate(*this);
}

void TAI::RegisterState(const std::string& name, std::unique_ptr<TState> state)
{
    if (!name.empty() && state)
        m_StateMap.try_emplace(name, std::move(state));
}

void TAI::RegisterKit(const std::string& name, std::unique_ptr<TKit> kit)
{
    if (name.empty() || !kit)
        return;
    kit->AI = this;
    m_KitMap.try_emplace(name, std::move(kit));
}

void TAI::BindBUFF(const std::shared_ptr<TBUFF>& buff)
{
    buff->AI = this;
    m_BuffList.push_back(buff);
    for (const std::string& name : buff->KitNameList) {
        const auto kit = m_KitMap.find(name);
        if (kit == m_KitMap.end())
            continue;
        if (auto& held = kit->second->m_BUFFList; std::ranges::count(held, buff) == 0)
            held.push_back(buff);
        else
            buff->Merge(*buff);
    }
}

void TAI::DissolveBUFF(const TBUFF& buff)
{
    // Compares addresses only, since the buff may be destroyed when the last list lets go of it.
    const auto isIt = [address = &buff](const std::shared_ptr<TBUFF>& held) { return held.get() == address; };
    for (const auto& [name, kit] : m_KitMap)
        std::erase_if(kit->m_BUFFList, isIt);
    std::erase_if(m_BuffList, isIt);
}

TAI* TAIManager::FindAI(int id) const
{
    const auto found = m_AIMap.find(id);
    return found == m_AIMap.end() ? nullptr : found->second.get();
}

void TAIManager::Update()
{
    for (const auto& [id, actor] : std::map(m_AIMap)) { // A copy: an actor may remove itself or another.
        // Skips an actor that was removed or replaced under its id earlier in this pass.
        if (FindAI(id) == actor.get())
            actor->Update();
    }
}
