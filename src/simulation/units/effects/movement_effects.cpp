// Effects that move units.
#include "simulation/units/effects/effect_kinds.h"

namespace {

// A unit without a weight can't be moved at all. The limit is inclusive: with a limit of 3, a
// weight of 3 moves and 4 stays.
bool CanBeMoved(const KSWardlineAI& unit, int limitWeight)
{
    return !unit.IsPassenger && unit.Weight && *unit.Weight <= limitWeight;
}

} // namespace

KSEffect KSPushBackEffect(Columns& columns)
{
    const FInt32 speed = columns.RealOrZero(1);
    const int limitWeight = columns.IntOrZero(2);
    return OnEachTarget([=](KSSkill& skill, KSWardlineAI& target) {
        if (!CanBeMoved(target, limitWeight))
            return;
        // Flattens the skill's own target position, so later readers of it see height 0 too.
        skill.TargetPos.y = 0;
        FVector3 away = target.Position - skill.TargetPos;
        // A target exactly on the impact point has no direction away from it, so the caster's
        // position supplies one.
        if (away == FVector3::Zero && skill.OwnAI)
            away = target.Position - skill.OwnAI->Position;
        target.PushBack(away.Normalized() * speed, FInt32::Half);
    });
}

// The speed grows with the distance to the caster: 5 away gives 5 * 1.4 = 7. Without a caster
// there is nowhere to pull to.
KSEffect KSGetNearEffect(Columns& columns)
{
    const FInt32 seconds = columns.RealOrZero(1);
    const int limitWeight = columns.IntOrZero(2);
    const FInt32 distancesASecond(1.4);
    return OnEachTarget([=](KSSkill& skill, KSWardlineAI& target) {
        if (!skill.OwnAI || !CanBeMoved(target, limitWeight))
            return;
        target.PushBack((skill.OwnAI->Position - target.Position) * distancesASecond, seconds);
        skill.ProjectileExpireTime = seconds; // The hook stays while it pulls.
    });
}

// The caster dashes, at an angle to its first target.
KSEffect KSDriftEffect(Columns& columns)
{
    // The column is in degrees. Sine and cosine are computed once, here, and reused by each cast.
    const FInt32 angle = columns.Real(1) * FInt32::PI / 180;
    const FInt32 speed = columns.Real(2);
    const FInt32 seconds = columns.Real(3);
    return {[=, sin = FInt32::Sin(angle), cos = FInt32::Cos(angle)](KSSkill& skill, UnitSpan targets) {
        KSWardlineAI* const owner = skill.OwnAI;
        if (!owner || owner->IsDeadOrWillDestroy() || targets.empty() || targets[0]->IsDeadOrWillDestroy() ||
            targets[0]->IsPassenger)
            return;
        const FVector3 offset = targets[0]->Position - owner->Position;
        if (offset == FVector3::Zero)
            return;
        // Turns the offset in the ground plane, leaving the height alone: at 90 degrees, (0, 0, 1)
        // becomes (1, 0, 0).
        const FVector3 turned{offset.x * cos + offset.z * sin, offset.y, offset.z * cos - offset.x * sin};
        // The caster keeps looking at the target while it moves along the turned direction.
        owner->Facing = offset.Normalized();
        owner->PushBackDir = turned.Normalized() * speed;
        owner->PushBackTime = seconds;
        owner->GlobalStateCheckCondition(CondType::DRIFT);
    }};
}

// Sets the position directly, with no check of weight, passenger state or grid.
KSEffect KSTeleportEffect(Columns&)
{
    return OnEachTarget([](KSSkill& skill, KSWardlineAI& target) { target.Position = skill.TargetPos; });
}

KSEffect KSRaidEffect(Columns&)
{
    return OnEachTarget([](KSSkill& skill, KSWardlineAI& target) {
        const KSBattleGrid& grid = skill.Battle.Grid;
        // The trip to a cell and back snaps the goal to that cell's grid point. The unit is sent
        // there by its walker, not placed.
        target.Walker.ForceMove(grid.GridToFPoint(grid.FPointToGrid(skill.TargetPos)));
    });
}
