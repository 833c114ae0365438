/*
 * Keeps both ends of a bond in step: boarding writes the rider's vehicle and the vehicle's
 * passenger list, and tearing down clears both. A unit's own lists are detached before the state
 * changes and skills that follow, because these can reach back into the same bonds. Release()
 * leaves the vehicle first, then uses the two unload methods for the rest.
 */
#include "simulation/units/effects/unit_bonds.h"

#include "simulation/units/formation.h"
#include "simulation/units/unit.h"

#include <utility>

void UnitBonds::Board(KSWardlineAI& vehicle, int mountPoint)
{
    m_Vehicle = &vehicle;
    m_MountPoint = mountPoint;
    vehicle.Bonds.m_Passengers.push_back(&m_Unit);
    m_Unit.IsPassenger = true;
    m_Unit.GlobalStateCheckCondition(CondType::RIDE);
}

void UnitBonds::UnloadPassenger(FVector3 position)
{
    m_Substitute = nullptr;
    // Taking the list first leaves it empty while the skills below run, so a nested call unloads
    // nobody twice.
    for (KSWardlineAI* const passenger : std::exchange(m_Passengers, {})) {
        if (passenger->IsDeadOrWillDestroy()) // by a skill of one that got off before it
            continue;
        UnitBonds& bonds = passenger->Bonds;
        bonds.m_Vehicle = nullptr;
        passenger->IsPassenger = false;
        // The places are those of a full vehicle: with 3 mount points, a passenger from mount 1
        // takes place 1 of 3 even if it is alone.
        passenger->Position =
            KSAIFormation::GetPosition(position, m_Unit.Data.MountPoints, bonds.m_MountPoint, passenger->Side());
        passenger->ChangeState(StateID::SEARCH_MOVE);
        passenger->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_UNLOAD_RIDE);
        if (m_Unit.IsDead)
            passenger->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_PARTNER_DEATH);
    }
}

void UnitBonds::Link(const std::vector<KSWardlineAI*>& partners)
{
    m_Links.insert(m_Links.end(), partners.begin(), partners.end());
}

void UnitBonds::UnloadLinkAI(std::optional<FVector3> position)
{
    const std::vector<KSWardlineAI*> partners = std::exchange(m_Links, {});
    const int count = static_cast<int>(partners.size());
    for (int index = 0; index < count; ++index) {
        KSWardlineAI& partner = *partners[index];
        // Cast while the partner still lists this unit. The skill may kill the partner, hence the
        // second check below.
        if (m_Unit.IsDead && !partner.IsDeadOrWillDestroy())
            partner.Skills.CastSkill(SKILL_TRIGGER::TRIGGER_LINK_AI_DEATH);
        std::erase(partner.Bonds.m_Links, &m_Unit);
        if (partner.IsDeadOrWillDestroy())
            continue;
        if (position)
            partner.Position = KSAIFormation::GetPosition(*position, count, index, partner.Side());
        partner.ChangeState(partner.StandardStateID);
        partner.Skills.CastSkill(SKILL_TRIGGER::TRIGGER_CANCEL_LINK_AI);
    }
}

bool UnitBonds::IsEmptySummonPoint(int point) const
{
    // The point must be from 0 to 2. A dead unit frees its point without being cleared from it.
    return !m_Summoned[point] || m_Summoned[point]->IsDeadOrWillDestroy();
}

void UnitBonds::Release()
{
    if (KSWardlineAI* const vehicle = std::exchange(m_Vehicle, nullptr)) {
        std::erase(vehicle->Bonds.m_Passengers, &m_Unit);
        vehicle->Bonds.m_Substitute = nullptr;
        vehicle->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_UNLOAD_RIDE);
        if (m_Unit.IsDead)
            vehicle->Skills.CastSkill(SKILL_TRIGGER::TRIGGER_PARTNER_DEATH);
    }
    UnloadPassenger(m_Unit.Position);
    UnloadLinkAI();
}

void UnitBonds::AddToHash(StateHash& hash) const
{
    // -1 stands for no unit. Links count by their number alone, not by whose they are.
    hash.Add(m_Vehicle ? m_Vehicle->SID : -1, m_Substitute ? m_Substitute->SID : -1, m_Links.size());
}
