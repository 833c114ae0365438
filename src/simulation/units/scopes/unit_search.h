// Finding and ordering units, for scopes, trigger conditions and the AI.
#pragma once

#include "simulation/battle_simulation.h"
#include "simulation/units/scopes/scope.h"

#include <algorithm>
#include <array>

// Up to all players of a battle.
class PlayerList
{
public:
    void Add(WLBattlePlayerID player) { m_Players[m_Size++] = player; }
    const WLBattlePlayerID* begin() const { return m_Players.data(); }
    const WLBattlePlayerID* end() const { return m_Players.data() + m_Size; }

private:
    std::array<WLBattlePlayerID, WLBattlePlayerID::MaxPlayers> m_Players{};
    std::size_t m_Size = 0;
};

// In the order of their indexes. A random opponent is drawn even when there is only one.
PlayerList ChoosePlayers(const BattleSimulation& battle, WLBattlePlayerID self, TARGET_SIDE_TYPE side,
                         KSRandom& random);

inline bool Contains(const UnitList& units, const KSWardlineAI* unit)
{
    return std::find(units.begin(), units.end(), unit) != units.end();
}

// Appends the living units of a list that are accepted and not in the result yet.
template <class Accept> void CollectTargets(UnitList& result, const UnitList& candidates, const Accept& accept)
{
    for (KSWardlineAI* const unit : candidates)
        if (!unit->IsDeadOrWillDestroy() && accept(*unit) && !Contains(result, unit))
            result.push_back(unit);
}

// The same for a side's flying units, if they are asked for, its ground units and its cores.
template <class Accept>
void CollectSide(UnitList& result, const BattleSimulation& battle, int side, bool withFlying, const Accept& accept)
{
    using namespace KSGlobalEnum;
    if (withFlying)
        CollectTargets(result, battle.Units.OfMoveType(side, UNIT_MOVE_TYPE::FLY), accept);
    CollectTargets(result, battle.Units.OfMoveType(side, UNIT_MOVE_TYPE::GROUND), accept);
    CollectTargets(result, battle.Units.OfType(side, UNIT_TYPE::CORE), accept);
}

// Appends the accepted units of the chosen players that the skill can reach and doesn't exclude.
template <class Accept>
void SearchPlayers(const ScopeQuery& query, TARGET_SIDE_TYPE side, UnitList& result, const Accept& accept)
{
    for (const WLBattlePlayerID player : ChoosePlayers(query.Battle, query.PlayerID, side, query.Random))
        CollectSide(result, query.Battle, player.Side, query.Skill.HitsFlying(), [&](const KSWardlineAI& unit) {
            return unit.PlayerID == player && accept(unit) && !IsExcluded(query.Skill.Excluded, unit);
        });
}

// Whether the unit's edge is within the radius.
bool CheckTargetInRange(const KSWardlineAI& unit, FVector3 centre, FInt32 radius);

// SearchPlayers() within a radius.
void SearchTarget(const ScopeQuery& query, TARGET_SIDE_TYPE side, FVector3 centre, FInt32 radius, UnitList& result);

// Adds a unit to the scope's targets, unless it is null or the skill excludes it.
void AddTarget(const ScopeQuery& query, KSSkillScope& scope, KSWardlineAI* unit);

inline FVector3 OwnerPosition(const ScopeQuery& query) { return query.Owner ? query.Owner->Position : query.TargetPos; }

// The player's newest core; null when it has none.
const KSWardlineAI* FindCore(const BattleSimulation& battle, WLBattlePlayerID player);

// Stable: units with equal keys keep their order.
void SortNearestFirst(UnitList& units, FVector3 point);
void SortByHP(UnitList& units, bool lowestFirst);

template <class T> void KeepFirst(std::vector<T>& list, int count)
{
    if (std::ssize(list) > count)
        list.resize(std::max(count, 0));
}
