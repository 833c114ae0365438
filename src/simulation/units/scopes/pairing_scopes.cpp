// Scopes that bring units of the caster's side together, each marked by a buff: to ride, or to be linked.
#include "simulation/units/scopes/scope_kinds.h"
#include "simulation/units/scopes/unit_search.h"
#include "simulation/units/skills/columns.h"

namespace {

// The units around a point that carry the buff and aren't riding: the flying ones first.
void FindMarked(const ScopeQuery& query, FVector3 centre, FInt32 radius, int buff, UnitList& result)
{
    using KSGlobalEnum::UNIT_MOVE_TYPE;
    // Cleared first, which lets KSSkillRideScope use one list for two searches in a row.
    result.clear();
    for (const UNIT_MOVE_TYPE type : {UNIT_MOVE_TYPE::FLY, UNIT_MOVE_TYPE::GROUND})
        CollectTargets(result, query.Battle.Units.OfMoveType(query.PlayerID.Side, type), [&](const KSWardlineAI& unit) {
            // Only the distance on the ground plane counts, and the edge is included: a radius of
            // 3 accepts a squared distance of 9.
            return !unit.IsPassenger && unit.Buffs.HasBuff(buff) && !IsExcluded(query.Skill.Excluded, unit) &&
                   FVector3::DistanceSquXZ(centre, unit.Position) <= radius * radius;
        });
}

} // namespace

ScopeKind KSSkillRideScope(Columns& columns)
{
    const FInt32 radius = columns.Real(1);
    const int vehicleBuff = columns.Int(2);
    const int passengerBuff = columns.Int(3);
    const bool passengerTakesDamage = columns.Text(4) == "1";
    const bool showsPassengerShield = columns.Text(5) == "1";
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        KSSkillScope::Ride& ride = scope.Boarding;
        ride.PassengerTakesDamage = passengerTakesDamage;
        ride.ShowsPassengerShield = showsPassengerShield;

        FindMarked(query, query.TargetPos, radius, vehicleBuff, ride.Passengers);
        // Passengers holds the candidate vehicles for now. Ground units were added after flying
        // ones, so taking the last prefers a ground vehicle.
        ride.Vehicle = ride.Passengers.empty() ? nullptr : ride.Passengers.back();
        if (!ride.Vehicle || ride.Vehicle->Data.MountPoints == 0)
            return false;

        // The second search is centred on the vehicle, not on the target position, and overwrites
        // the candidates.
        FindMarked(query, ride.Vehicle->Position, radius, passengerBuff, ride.Passengers);
        // The vehicle may carry the passenger buff as well and mustn't board itself.
        std::erase(ride.Passengers, ride.Vehicle);
        SortNearestFirst(ride.Passengers, ride.Vehicle->Position);
        KeepFirst(ride.Passengers, ride.Vehicle->Data.MountPoints);
        // All or nothing: with two mount points and one passenger in reach, nobody boards.
        return std::ssize(ride.Passengers) == ride.Vehicle->Data.MountPoints;
    };
}

ScopeKind KSSkillTwoGroupScope(Columns& columns)
{
    const FInt32 radius = columns.Real(1);
    const int buffA = columns.Int(2);
    const int countA = columns.Int(3);
    const int buffB = columns.Int(4);
    const int countB = columns.Int(5);
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        // The groups are searched independently, so a unit with both buffs can be in both.
        FindMarked(query, query.TargetPos, radius, buffA, scope.GroupA);
        FindMarked(query, query.TargetPos, radius, buffB, scope.GroupB);
        KeepFirst(scope.GroupA, countA);
        KeepFirst(scope.GroupB, countB);
        return std::ssize(scope.GroupA) == countA && std::ssize(scope.GroupB) == countB;
    };
}
