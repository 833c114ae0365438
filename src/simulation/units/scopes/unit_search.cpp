/*
 * Finds units by player and distance, and orders them. A side setting is first resolved to a list
 * of players, then their units are collected if they pass the caller's test and the skill's
 * exclusions. Searches append to the list they are given and skip units already in it, so a caller
 * can accumulate results over several calls.
 */
#include "simulation/units/scopes/unit_search.h"

#include "simulation/stable_sort.h"

PlayerList ChoosePlayers(const BattleSimulation& battle, WLBattlePlayerID self, TARGET_SIDE_TYPE side, KSRandom& random)
{
    using enum TARGET_SIDE_TYPE;
    PlayerList players;
    if (side == LOCAL || side == LOCAL_AND_RANDOM_OPP)
        players.Add(self);
    // Indexes alternate between the sides: for a player of side 0, a draw of 1 gives 1 * 2 + 1 =
    // 3. The draw advances the given RNG, so the number and order of these calls affect later
    // draws.
    if (side == RANDOM_OPP || side == LOCAL_AND_RANDOM_OPP)
        players.Add(WLBattlePlayerID::FromIndex(random.Range(0, battle.PlayerCount() / 2) * 2 + (self.Side ^ 1)));
    for (int index = 0; index < battle.PlayerCount(); ++index) {
        const WLBattlePlayerID player = WLBattlePlayerID::FromIndex(index);
        // The local and random settings match none of these, so the players added above are not
        // added twice.
        if (side == BOTH || side == (player.Side == self.Side ? ALLY : OPPONENT))
            players.Add(player);
    }
    return players;
}

bool CheckTargetInRange(const KSWardlineAI& unit, FVector3 centre, FInt32 radius)
{
    // A unit with a collider edge of 1 is still in a radius of 5 at a distance of 6. Comparing
    // squares saves the root.
    const FInt32 reach = radius + unit.MaxColliderEdge();
    return FVector3::DistanceSqu(centre, unit.Position) <= FVector3{reach, 0, 0}.MagnitudeSqu();
}

void SearchTarget(const ScopeQuery& query, TARGET_SIDE_TYPE side, FVector3 centre, FInt32 radius, UnitList& result)
{
    SearchPlayers(query, side, result,
                  [&](const KSWardlineAI& unit) { return CheckTargetInRange(unit, centre, radius); });
}

void AddTarget(const ScopeQuery& query, KSSkillScope& scope, KSWardlineAI* unit)
{
    if (unit && !IsExcluded(query.Skill.Excluded, *unit))
        scope.Targets.push_back(unit);
}

const KSWardlineAI* FindCore(const BattleSimulation& battle, WLBattlePlayerID player)
{
    // The first match wins, so the result depends on the order of the list.
    for (const KSWardlineAI* const core : battle.Units.OfType(player.Side, KSGlobalEnum::UNIT_TYPE::CORE))
        if (core->PlayerID == player)
            return core;
    return nullptr;
}

void SortNearestFirst(UnitList& units, FVector3 point)
{
    StableSort(units, [&](const KSWardlineAI* a, const KSWardlineAI* b) {
        return FVector3::DistanceSqu(a->Position, point) < FVector3::DistanceSqu(b->Position, point);
    });
}

void SortByHP(UnitList& units, bool lowestFirst)
{
    StableSort(units, [&](const KSWardlineAI* a, const KSWardlineAI* b) {
        return lowestFirst ? a->HP.Current < b->HP.Current : a->HP.Current > b->HP.Current;
    });
}
