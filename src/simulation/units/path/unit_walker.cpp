/*
 * Turns a goal into waypoints and moves the unit along them. PathFind comes first and must run
 * once per frame, because it counts the age of the path by its calls; PathMove then takes a step
 * or drops a waypoint. Blocking is noticed one frame late, by comparing how far the unit really
 * got with the step PathMove recorded.
 */
#include "simulation/units/path/unit_walker.h"

#include "simulation/battle_simulation.h"

FInt32 UnitWalker::FinalMoveSpeed() const { return m_Unit.Buffs.Final(BUFF_EFFECT::MOVE_SPEED, m_Unit.Data.Speed); }

void UnitWalker::PathFind(FVector3 goal)
{
    BattleSimulation& battle = m_Unit.Battle;
    m_PathTime += KSGlobalDefine::GAME_FRAME_FIXED_SECONDS;
    if (!m_WayPoints.empty() && m_EndPos == goal && m_PathTime < battle.Tables.Config.RebuildPathTime)
        return;
    m_PathTime = 0;
    // Only a new goal resets the blocked count. A rebuild for the same goal keeps it, so that a
    // stuck unit's arrival radius goes on growing.
    if (std::exchange(m_EndPos, goal) != goal)
        m_ReachRangeIndex = -1;
    const KSBattleGrid& grid = battle.Grid;
    const Search search{grid.FPointToGrid(m_Unit.Position), grid.FPointToGrid(goal), m_Unit.MaxColliderEdge(),
                        grid.Revision()};
    // The key holds cells, not exact positions, so moving within a cell reuses m_LastPath; a new
    // grid revision forces a search.
    if (std::exchange(m_LastSearch, search) != search)
        battle.Paths.FindPath({m_Unit.Position, goal, search.Radius}, m_LastPath);
    // A copy, because PathMove erases the waypoints it has passed and the cached path must stay
    // whole.
    m_WayPoints = m_LastPath;
    if (m_WayPoints.empty() && m_Unit.Position != goal)
        m_WayPoints.push_back(goal);
}

bool UnitWalker::PathMove()
{
    if (m_WayPoints.empty()) {
        m_ReachRangeIndex = -1;
        return false;
    }
    // Dropping a waypoint uses up the frame: the unit doesn't step until the next call.
    if (const FVector3 way = m_WayPoints.front() - m_Unit.Position; IsCloseOrCanntForward(way)) {
        m_WayPoints.erase(m_WayPoints.begin());
        m_ReachRangeIndex = -1;
    } else {
        m_LastPosition = m_Unit.Position;
        m_ShouldMoveDir = Step(way);
        m_ReachRangeIndex = std::max(m_ReachRangeIndex, 0);
    }
    return !m_WayPoints.empty();
}

void UnitWalker::FlyMove(FVector3 goal) { Step(goal - m_Unit.Position); }

FVector3 UnitWalker::Step(FVector3 way)
{
    // Never beyond the goal: a fast unit would overshoot a waypoint for ever.
    const FInt32 distance = way.Magnitude();
    const FInt32 length = FInt32::Min(FinalMoveSpeed() * KSGlobalDefine::GAME_FRAME_FIXED_SECONDS, distance);
    const FVector3 step = way * (FInt32::One / distance) * length;
    if (distance > 0)
        m_Unit.Facing = way;
    m_Unit.Position += step;
    return step;
}

// A blocked unit's arrival radius grows, until it finally gives up the waypoint.
bool UnitWalker::IsCloseOrCanntForward(FVector3 toWayPoint)
{
    // Two counts widen the radius by one entry: a count of 5 picks entry 2, raw 256 or 0.0625
    // squared, a radius of 0.25.
    constexpr int ReachSquared[] = {64, 144, 256, 400, 576, 784, 1024, 1296, 1537}; // raw: radii of 0.125 to 0.6125
    if (toWayPoint.MagnitudeSqu().RawValue <= ReachSquared[std::clamp(m_ReachRangeIndex / 2, 0, 8)])
        return true;
    const BattleConfig& config = m_Unit.Battle.Tables.Config;
    const FVector3 moved = m_Unit.Position - m_LastPosition;
    if (m_ReachRangeIndex < 0 || moved == m_ShouldMoveDir ||
        (m_ShouldMoveDir - moved).MagnitudeSqu() < config.CanntMoveDistanceSqr)
        return false;
    // Standing quite still counts double, so a fully blocked unit gives up sooner than one that is
    // merely slowed or deflected.
    m_ReachRangeIndex += moved == FVector3::Zero ? 2 : 1;
    return m_ReachRangeIndex > config.MaxReachRangeTurn;
}

void UnitWalker::ForceMove(FVector3 goal)
{
    PathFind(goal);
    if (m_Unit.IsFrozen() || m_Unit.IsBeingPushed()) {
        m_Unit.StandardStateID = StateID::MOVE;
    } else {
        m_Unit.ChangeState(StateID::MOVE);
        // Set after ChangeState, so that this value stands whatever the change leaves there.
        m_Unit.StandardStateID = StateID::SEARCH_MOVE;
    }
}

FVector3 UnitWalker::GetNearlestGridPos(const KSWardlineAI& target) const
{
    const std::optional<KSGridComponent>& footprint = target.Data.Footprint;
    if (!footprint || (footprint->Width <= 1 && footprint->Height <= 1))
        return target.Position;

    const KSBattleGrid& grid = m_Unit.Battle.Grid;
    // The footprint's offset is taken off first, since the area is laid out from the anchor cell
    // and not from the target's position.
    const Byte2 anchor = grid.FPointToGrid(target.Position - footprint->Offset.ForSide(target.Side()));
    const KSBattleGrid::Area area =
        KSBattleGrid::GetGridMinMax(anchor, footprint->Width, footprint->Height, target.Side());
    // Stays the answer if no cell of the area is on the grid.
    FVector3 nearest = target.Position;
    FInt32 nearestDistance = FInt32::MaxValue;
    for (int y = area.MinY; y <= area.MaxY; ++y) {
        for (int x = area.MinX; x <= area.MaxX; ++x) {
            const FVector3 centre = grid.GridToFPoint({x, y});
            if (const FInt32 distance = FVector3::DistanceSquXZ(m_Unit.Position, centre);
                grid.IsLegalGrid(x, y) && distance < nearestDistance)
            {
                nearestDistance = distance;
                nearest = centre;
            }
        }
    }
    return nearest;
}

FVector3 UnitWalker::GetLastPathPos() const { return m_WayPoints.empty() ? m_Unit.Position : m_WayPoints.back(); }
