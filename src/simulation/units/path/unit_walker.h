// Unit movement: plans waypoints to a goal and follows them, one step per frame.
#pragma once

#include "simulation/byte2.h"
#include "simulation/state_hash.h"

#include <vector>

class KSWardlineAI;

class UnitWalker
{
public:
    explicit UnitWalker(KSWardlineAI& unit) : m_Unit(unit)
    {
        m_WayPoints.reserve(32);
        m_LastPath.reserve(32);
    }

    // Keeps the path while the goal is unchanged and the path isn't stale. Without a path it walks straight.
    void PathFind(FVector3 goal);
    // Moves one frame along the path. Returns whether waypoints remain.
    bool PathMove();
    // One frame straight toward the point, over any obstacle.
    void FlyMove(FVector3 goal);

    // Sends the unit to the point. One that is frozen or being pushed goes when that is over.
    void ForceMove(FVector3 goal);

    // Where to walk to reach the target: the nearest cell of a building.
    FVector3 GetNearlestGridPos(const KSWardlineAI& target) const;
    FVector3 PathEndPos() const { return m_EndPos; }
    FVector3 GetLastPathPos() const;
    FInt32 FinalMoveSpeed() const;

    void AddToHash(StateHash& hash) const { hash.Add(m_WayPoints.size(), m_EndPos, m_PathTime, m_ReachRangeIndex); }

private:
    // The cache key of a search.
    struct Search
    {
        Byte2 Start, End;
        FInt32 Radius;
        int GridRevision = -1;

        bool operator==(const Search&) const = default;
    };

    bool IsCloseOrCanntForward(FVector3 toWayPoint);
    FVector3 Step(FVector3 way);

    KSWardlineAI& m_Unit;
    std::vector<FVector3> m_WayPoints; // the nearest first
    FVector3 m_EndPos;
    FInt32 m_PathTime;
    int m_ReachRangeIndex = -1; // how often it was blocked on the way to the next point; -1 before the first step
    FVector3 m_LastPosition;
    FVector3 m_ShouldMoveDir;

    // Cached: a unit chasing a moving target repaths every frame, mostly between the same two cells.
    Search m_LastSearch;
    std::vector<FVector3> m_LastPath;
};
