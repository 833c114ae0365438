// How a unit chooses and reaches a target. Distances are those on the ground, between the edges of two units.
#include "datacenters/cards/type_advantage.h"
#include "simulation/units/unit.h"

namespace {

FInt32 Squared(FInt32 length) { return length * length; }

} // namespace

void KSWardlineAI::SetHiTarget(KSWardlineAI* taunter)
{
    if (m_HiTarget != taunter)
        m_Target = m_HiTarget = taunter;
}

void KSWardlineAI::SearchTarget(std::span<KSWardlineAI* const> candidates, Nearest& best, Within within) const
{
    const FInt32 ownEdge = MaxColliderEdge();
    const FInt32 attackRange = within == Within::AttackRange ? FinalAttackRange() : FInt32::Zero;
    for (KSWardlineAI* const candidate : candidates) {
        const FInt32 distanceSqu = FVector3::DistanceSquXZ(Position, candidate->Position);
        const FInt32 edges = ownEdge + candidate->MaxColliderEdge();
        if (best.Distance != FInt32::MaxValue && distanceSqu > Squared(best.Distance + edges))
            continue;
        if (within == Within::AlertRange && distanceSqu > Squared(Data.AlertRange + edges))
            continue;
        if (within == Within::AttackRange && !IsInRing(attackRange, distanceSqu, edges, FInt32::Half))
            continue;
        if (candidate->IsCanBeTarget())
            best = {candidate, FInt32::Max(0, FInt32::Sqrt(distanceSqu) - edges)};
    }
}

KSWardlineAI* KSWardlineAI::SearchTargetByAdvantage(const UnitList& candidates, KSWardlineAI* current) const
{
    const auto advantage = [&](const KSWardlineAI& other) {
        return KSGameTools::GetTypeAdvantage(Data.SubType, other.Data.SubType);
    };
    for (KSWardlineAI* const candidate : candidates) {
        if (candidate->IsCanBeTarget() && (!current || advantage(*candidate) > advantage(*current)))
            current = candidate;
    }
    return current;
}

bool KSWardlineAI::CheckAttackRange(const KSWardlineAI& target, FInt32 offset) const
{
    return IsInRing(FinalAttackRange(), FVector3::DistanceSquXZ(Position, target.Position),
                    MaxColliderEdge() + target.MaxColliderEdge(), offset);
}

bool KSWardlineAI::IsInRing(FInt32 range, FInt32 distanceSqu, FInt32 edges, FInt32 offset) const
{
    return range != 0 && distanceSqu <= Squared(range + edges - offset) &&
           (Data.MinRange == 0 || distanceSqu > Squared(Data.MinRange + edges + offset));
}
