// Scopes that select by position.
#include "simulation/units/scopes/scope_kinds.h"
#include "simulation/units/scopes/unit_search.h"
#include "simulation/units/skills/columns.h"

#include <numbers>

namespace {

enum class PositionCond
{
    Owner = 0,
    TargetPos = 1,
    DevilCore = 2 // the target position for a player of another race, or without a core
};

FVector3 DoPositionCond(const ScopeQuery& query, PositionCond rule)
{
    switch (rule) {
    case PositionCond::Owner:
        return OwnerPosition(query);
    case PositionCond::TargetPos:
        return query.TargetPos;
    case PositionCond::DevilCore: {
        const bool isDevil = query.Battle.Player(query.PlayerID).Race == KSGlobalEnum::RACE_TYPE::DEVIL;
        const KSWardlineAI* const core = isDevil ? FindCore(query.Battle, query.PlayerID) : nullptr;
        return core ? core->Position : query.TargetPos;
    }
    }
    // The columns are cast to PositionCond unchecked, so an unknown value ends up here, at the
    // origin.
    return FVector3::Zero;
}

// Which of the units in range become targets.
struct TargetCond
{
    enum Kind
    {
        All = 0,
        Nearest = 1, // First: how many
        Random = 2,  // likewise
        AlsoNearest = 3,
        ByHP = 4,   // First: 0 the highest, else the lowest. Second: how many
        ByBuff = 5, // First: the Buff. Second: how many
        ByRace = 6  // First: the CARD_RACE
    };

    // A plain number from the table: DoTargetCond answers an unknown one by dropping all targets,
    // not by keeping them.
    int Type;
    int First;
    int Second;
};

// Narrows the units already found. scope.Pos must be set before, as the nearest are measured from
// it.
void DoTargetCond(const TargetCond& cond, KSSkillScope& scope, KSRandom& random)
{
    UnitList& units = scope.Targets;
    switch (cond.Type) {
    case TargetCond::All:
        break;
    case TargetCond::Nearest:
    case TargetCond::AlsoNearest:
        // When all fit, the sort is skipped and the units stay in the order in which the search
        // found them.
        if (std::ssize(units) > cond.First)
            SortNearestFirst(units, scope.Pos);
        KeepFirst(units, cond.First);
        break;
    case TargetCond::Random:
        // No shuffle when all fit, so the generator isn't advanced then; drawing anyway would
        // change the random results that follow.
        if (std::ssize(units) > cond.First)
            random.Shuffle(units);
        KeepFirst(units, cond.First);
        break;
    case TargetCond::ByHP:
        // The most extreme unit ends up last. With First 0, Second 2 and HP of 100, 300 and 200,
        // the units with 300 and 200 are kept and then reversed to 200, 300.
        if (std::ssize(units) > cond.Second) {
            SortByHP(units, cond.First != 0);
            KeepFirst(units, cond.Second);
            std::ranges::reverse(units);
        }
        break;
    case TargetCond::ByBuff:
        // Filtered before counting, so units without the Buff don't use up places.
        std::erase_if(units, [&](const KSWardlineAI* unit) { return !unit->Buffs.HasBuff(cond.First); });
        KeepFirst(units, cond.Second);
        break;
    case TargetCond::ByRace:
        std::erase_if(units, [&](const KSWardlineAI* unit) { return static_cast<int>(unit->Data.Race) != cond.First; });
        break;
    default:
        units.clear();
    }
}

// The first of equally near units wins.
KSWardlineAI* NextOfChain(const KSSkillScope& scope, bool mayRepeat)
{
    const UnitList& reached = scope.Chain.Reached;
    KSWardlineAI* nearest = nullptr;
    FInt32 nearestDistance = FInt32::MaxValue;
    for (KSWardlineAI* const unit : scope.Targets) {
        // With repeats only the unit reached last is barred, so a chain may go back and forth
        // between two units; otherwise each unit is reached once.
        const bool isBarred = mayRepeat ? !reached.empty() && unit == reached.back() : Contains(reached, unit);
        const FInt32 distance = FVector3::DistanceSquXZ(scope.Pos, unit->Position);
        if (!isBarred && distance < nearestDistance) {
            nearest = unit;
            nearestDistance = distance;
        }
    }
    return nearest;
}

} // namespace

ScopeKind KSSkillRangeScope(Columns& columns)
{
    const TARGET_SIDE_TYPE side = columns.Side(1);
    const auto position = static_cast<PositionCond>(columns.Byte(2));
    const FInt32 radius = columns.Real(3);
    const TargetCond cond{columns.Int(4), columns.Int(5), columns.Int(6)};
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        // The position comes first: both the search and the choice of the nearest use it. The
        // result is true even without targets, so a skill can still act on the point.
        scope.Pos = DoPositionCond(query, position);
        SearchTarget(query, side, scope.Pos, radius, scope.Targets);
        DoTargetCond(cond, scope, query.Random);
        return true;
    };
}

// A band along the field, as wide as "height". The second extent is the vertical one.
ScopeKind KSSkillDirectionScope(Columns& columns)
{
    const TARGET_SIDE_TYPE side = columns.Side(1);
    const FInt32 halfHeight = columns.Real(2) / 2;
    const FInt32 halfWidth = columns.Real(3) / 2;
    const bool takesTargets = columns.Int(4) == 0;
    columns.Real(5);
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        const FVector3 centre = OwnerPosition(query);
        SearchPlayers(query, side, scope.Targets, [&](const KSWardlineAI& unit) {
            const FVector3 offset = centre - unit.Position;
            // Both limits are inclusive and count to either side of the owner: a height of 4 takes
            // units up to 2 away in x.
            return FInt32::Abs(offset.x) <= halfHeight && FInt32::Abs(offset.y) <= halfWidth;
        });
        // Noted before the list is cleared: a skill that takes no targets still needs someone in
        // the band to go ahead.
        const bool found = !scope.Targets.empty();
        if (!takesTargets)
            scope.Targets.clear();
        return found;
    };
}

ScopeKind KSSkillRandPosScope(Columns& columns)
{
    const auto position = static_cast<PositionCond>(columns.Byte(1));
    const FInt32 radius = columns.Real(2);
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        // The angle is drawn before the distance. Swapping the two draws would give other points
        // for the same generator state.
        const FInt32 angle(query.Random.NextDouble() * static_cast<double>(std::numbers::pi_v<float>) * 2);
        const FInt32 distance = query.Random.NextFixed() * radius;
        scope.Pos = DoPositionCond(query, position) + FVector3{FInt32::Cos(angle), 0, FInt32::Sin(angle)} * distance;
        return true;
    };
}

// Each search picks the next unit of a chain; the skill bounces by naming itself as its TriggeredSkill.
ScopeKind KSSkillSpringScope(Columns& columns)
{
    const TARGET_SIDE_TYPE side = columns.Side(1);
    const int total = columns.Int(2);
    const FInt32 radius = columns.Real(3);
    const bool mayRepeat = columns.Int(4) != 0;
    return [=](const ScopeQuery& query, KSSkillScope& scope) {
        KSSkillScope::Spring& chain = scope.Chain;
        KSWardlineAI* const last = chain.Reached.empty() ? nullptr : chain.Reached.back();
        // A projectile's arrival picks nobody new: it hits the unit chosen at launch, if that
        // still exists. InFlight is set only after a unit was added to Reached, so last isn't null
        // here.
        if (std::exchange(chain.InFlight, false)) {
            chain.LaunchPoint = query.TargetPos;
            scope.Targets.push_back(last);
            return last->Exists();
        }

        KSWardlineAI* next = nullptr;
        if (std::ssize(chain.Reached) < total) {
            // If the last unit is gone, Pos keeps the centre of the search before, and the chain
            // goes on from there.
            if (!last || last->Exists())
                scope.Pos = last ? last->Position : query.TargetPos;
            SearchTarget(query, side, scope.Pos, radius, scope.Targets);
            next = NextOfChain(scope, mayRepeat);
            // Targets held only the candidates so far; the one chosen is added below.
            scope.Targets.clear();
        }
        // The end of the chain, which clears its progress for the next cast. With a total of 3 and
        // no projectile, at most three searches find a unit and the next one ends here; with a
        // projectile each unit takes two searches, launch and arrival.
        if (!next) {
            chain.Reached.clear();
            chain.LaunchPoint.reset();
            return false;
        }
        chain.Reached.push_back(next);
        chain.InFlight = query.Skill.Projectile;
        scope.Targets.push_back(next);
        return true;
    };
}
