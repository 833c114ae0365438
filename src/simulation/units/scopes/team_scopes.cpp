// Scopes that select by side, regardless of position.
#include "simulation/stable_sort.h"
#include "simulation/units/scopes/scope_kinds.h"
#include "simulation/units/scopes/unit_search.h"
#include "simulation/units/skills/columns.h"

namespace {

// Fills the scope with one side's units. Excluded units go before a condition picks from the list,
// so they never use up a place in its count.
void TakeTeam(const ScopeQuery& query, KSSkillScope& scope, bool enemies)
{
    // The XOR flips the side only when enemies are wanted: side 1 stays 1 for allies and becomes 0
    // for enemies.
    const int side = query.PlayerID.Side ^ int { enemies };
    query.Battle.Units.GetAllUnit(side, scope.Targets);
    std::erase_if(scope.Targets, [&](const KSWardlineAI* unit) { return IsExcluded(query.Skill.Excluded, *unit); });
    scope.Pos = query.Battle.Field.Range(side);
}

// Each pick depends only on the seed and on how many units are left. So the same units come out each time an action
// queries: for its camera, at its cast, and when its projectiles land.
void PickAtRandom(UnitList& units, int count, std::uint32_t seed)
{
    // Each round moves one pick to the front of the units that are left. Rotating keeps the others
    // in order: with A B C D left and an offset of 2, the list becomes C A B D, and the next round
    // draws from A B D.
    for (auto next = units.begin(); next != units.end() && next - units.begin() < count; ++next) {
        const auto left = static_cast<std::uint64_t>(units.end() - next);
        StateHash draw;
        draw.Add(seed, left);
        // The offset is from 0 to left - 1. The loop stops at the end of the list, so left is at
        // least 1 and the division is valid.
        const auto picked = next + static_cast<std::ptrdiff_t>((draw.Value() >> 32) % left);
        std::rotate(next, picked, picked + 1);
    }
    KeepFirst(units, count);
}

// Compares the shares by cross-multiplying, which needs no division and loses no precision. 30 of
// 100 HP against 20 of 50 gives 30 * 50 = 1500 and 20 * 100 = 2000, so the first has the lower
// share. The products are 64-bit because they can exceed 32 bits.
void SortByHPShare(UnitList& units, bool lowestFirst)
{
    StableSort(units, [&](const KSWardlineAI* a, const KSWardlineAI* b) {
        const std::int64_t shareA = std::int64_t{a->HP.Current} * b->HP.Maxmal;
        const std::int64_t shareB = std::int64_t{b->HP.Current} * a->HP.Maxmal;
        return lowestFirst ? shareA < shareB : shareA > shareB;
    });
}

using TeamFilter = std::function<void(const ScopeQuery&, UnitList&)>;

// Reads the condition once and returns a function that narrows a team in battle. The numbers are
// captured by value, so the function doesn't depend on the Columns object.
TeamFilter ParseTeamCondition(Columns& columns)
{
    enum ECondition
    {
        All,
        Random,
        HP,
        Buff
    };
    // The check starts at column 1 each time, so an empty side column fails it as well.
    const auto has = [&](int last) {
        return columns.Require(1, last, "[KSSkillConditionScope::Initial] scope condition {0} not found");
    };

    // With column 1 or 2 empty, the fault is recorded and the whole team is kept.
    const int condition = has(2) ? columns.Int(2) : All;
    if (condition == All)
        return [](const ScopeQuery&, UnitList&) {};
    if (condition == Random && has(3))
        return [count = columns.Int(3)](const ScopeQuery& query, UnitList& units) {
            // A card has no action to be seeded by.
            PickAtRandom(units, count, query.Owner ? query.Owner->Skills.RandomSeed() : query.Battle.GameFrame());
        };
    if (condition == HP && has(5))
        return [byShare = columns.Int(3) != 0, order = columns.Int(4), count = columns.Int(5)](const ScopeQuery&,
                                                                                               UnitList& units) {
            // 1 puts the lowest first and 0 the highest. Any other order leaves the units as they
            // were listed, and the count then takes the first of those.
            if (order == 0 || order == 1)
                (byShare ? SortByHPShare : SortByHP)(units, order == 1);
            KeepFirst(units, count);
        };
    if (condition == Buff && has(4))
        return [buff = columns.Int(3), count = columns.Int(4)](const ScopeQuery&, UnitList& units) {
            // Units without the buff go first, so that the count applies to its holders alone.
            std::erase_if(units, [&](const KSWardlineAI* unit) { return !unit->Buffs.HasBuff(buff); });
            KeepFirst(units, count);
        };
    // Reached for a code not handled above, or when a column that the condition needs is empty.
    // Selecting nobody makes the scope return false.
    return [](const ScopeQuery&, UnitList& units) { units.clear(); };
}

} // namespace

ScopeKind KSSkillSpecificScope(Columns& columns)
{
    enum ETargetType
    {
        Self,
        AllAlly,
        Enemy,
        AllEnemy
    };
    const int type =
        columns.Require(1, 1, "[KSSkillSpecificScope::Initial] scope condition {0} not found") ? columns.Int(1) : Self;
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        // Whole teams need no owner. The other two types do, so a card selects nobody with them.
        if (type == AllAlly || type == AllEnemy) {
            TakeTeam(query, scope, type == AllEnemy);
        } else if (query.Owner && (type == Self || type == Enemy)) {
            KSWardlineAI* const unit = type == Self ? query.Owner : query.Owner->Target();
            AddTarget(query, scope, unit);
            // The position follows the unit even when AddTarget() has left it out as excluded. An
            // owner without a target falls back to the query's position.
            scope.Pos = unit ? unit->Position : query.TargetPos;
        }
        return !scope.Targets.empty();
    };
}

ScopeKind KSSkillConditionScope(Columns& columns)
{
    // An empty column is reported by ParseTeamCondition(). Reading it with Int() here as well
    // would record a second fault for the same cell.
    const bool enemies = !columns.Text(1).empty() && columns.Int(1) != 0;
    return [enemies, filter = ParseTeamCondition(columns)](const ScopeQuery& query, KSSkillScope& scope) {
        TakeTeam(query, scope, enemies);
        filter(query, scope.Targets);
        return !scope.Targets.empty();
    };
}

// The cores of the players whose race is the devils'.
ScopeKind KSSkillBossScope(Columns& columns)
{
    return [side = columns.Side(1)](const ScopeQuery& query, KSSkillScope& scope) {
        for (const WLBattlePlayerID player : ChoosePlayers(query.Battle, query.PlayerID, side, query.Random)) {
            if (query.Battle.Player(player).Race != KSGlobalEnum::RACE_TYPE::DEVIL)
                continue;
            CollectTargets(scope.Targets, query.Battle.Units.OfType(player.Side, KSGlobalEnum::UNIT_TYPE::CORE),
                           [&](const KSWardlineAI& core) {
                               // The list holds the cores of a whole side, so those of the
                               // player's allies must be sorted out here.
                               return core.PlayerID == player && !IsExcluded(query.Skill.Excluded, core);
                           });
        }
        scope.Pos = query.TargetPos;
        return !scope.Targets.empty();
    };
}
