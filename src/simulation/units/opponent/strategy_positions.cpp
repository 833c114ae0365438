/*
 * Builds the function that says where a card goes. A rule first finds a raw point: from a selected
 * unit, from a random enemy or cell, or from the position a scored usage passes in. DoGetTargetPos
 * then fits that point to the card's deploy rule on a copy of the battle grid. An empty result at
 * any stage means that the card isn't played.
 */
#include "simulation/units/opponent/strategy_positions.h"

#include "base/numbers.h"
#include "coreobjects/number_lists.h"
#include "simulation/units/opponent/opponent_context.h"
#include "simulation/units/skills/columns.h"

namespace {

using CoreObjects::StrategyPosition;
using KSGlobalEnum::CARD_DEPLOY_RULE;
using Point = std::optional<FVector3>;

// The nearest position that the card's deploy rule allows.
Point DoGetTargetPos(const OpponentContext& opponent, const DeckCard& card, FVector3 point)
{
    // A copy, because the cases below change its defence areas for this one query and the battle's
    // own grid must stay as it is.
    KSBattleGrid grid = opponent.Battle.Grid;
    const int side = opponent.OwnerSide();
    switch (card.Data->DeployRule) {
    case CARD_DEPLOY_RULE::FULL_FEILD:
        break;
    case CARD_DEPLOY_RULE::NORMAL:
        grid.AppendDefenceArea(opponent.DefenceArea(), side);
        break;
    case CARD_DEPLOY_RULE::DEVIL_ARMY: {
        const KSWardlineAI* const core = FindCore(opponent.Battle, opponent.PlayerID());
        // Cards of this rule are placed around the player's core, so without one there is no legal
        // position.
        if (!core)
            return {};
        grid.UpdateDefenceArea(grid.FPointToGrid(core->Position),
                               RoundToInt(opponent.Battle.Tables.Config.DevilGuardsDeployRadius), side);
        break;
    }
    default: // It isn't played on the field.
        return FVector3::Zero;
    }
    return grid.PointToGridPointEx(card.Data->Unit, point, side);
}

const KSWardlineAI* SelectByCoreDistance(const UnitList& units, const UnitList& cores, bool nearest)
{
    const KSWardlineAI* best = units.front();
    // Both comparisons are strict, so the first unit stays chosen until another beats the starting
    // bound, and it is also the result when there are no cores.
    FInt32 bestDistance = nearest ? FInt32::MaxValue : FInt32::Zero;
    for (const KSWardlineAI* const core : cores) {
        // Distances are taken over all pairs, so farthest means the largest distance to any core,
        // not to the nearest one. With cores at 0 and 10 and units at 1 and 6, the unit at 1 is
        // both the nearest (1 squared) and the farthest (9 squared).
        for (const KSWardlineAI* const unit : units) {
            const FInt32 distance = FVector3::DistanceSqu(core->Position, unit->Position);
            if (nearest ? distance < bestDistance : distance > bestDistance) {
                best = unit;
                bestDistance = distance;
            }
        }
    }
    return best;
}

const KSWardlineAI* DoSelectionTarget(const OpponentContext& opponent, UnitList units, int rule)
{
    enum Rule
    {
        AtRandom,
        LowestHP,
        HPLimit,
        NearestToOwnCore,
        FarthestFromOwnCore,
        NearestToEnemyCore,
        FarthestFromEnemyCore
    };
    // A single unit is returned whatever the rule, even an unknown one, and without a random draw.
    if (units.size() <= 1)
        return units.empty() ? nullptr : units.front();
    switch (rule) {
    case AtRandom:
        return opponent.Random.NextItem(units);
    case LowestHP:
    case HPLimit:
        opponent.RandomizeTies(units);
        // The flag puts the lowest HP in front for LowestHP. HPLimit clears it and so gets the
        // highest.
        SortByHP(units, rule == LowestHP);
        return units.front();
    case NearestToOwnCore:
    case FarthestFromOwnCore:
        return SelectByCoreDistance(units, opponent.Cores(opponent.OwnerSide()), rule == NearestToOwnCore);
    case NearestToEnemyCore:
    case FarthestFromEnemyCore:
        return SelectByCoreDistance(units, opponent.Cores(opponent.EnemySide()), rule == NearestToEnemyCore);
    default:
        return nullptr;
    }
}

FVector3 FarthestCorner(const KSBattleGrid& grid, FVector3 point)
{
    const int right = grid.Columns() - 1;
    const int top = grid.Rows() - 1;
    // The search starts from cell (0, 0), and a later corner has to be strictly farther to replace
    // it, so ties go to the earlier corner.
    FVector3 farthest = grid.GridToFPoint({0, 0});
    for (const Byte2 cell : {Byte2(right, 0), Byte2(0, top), Byte2(right, top)})
        if (FVector3::DistanceSqu(grid.GridToFPoint(cell), point) > FVector3::DistanceSqu(farthest, point))
            farthest = grid.GridToFPoint(cell);
    return farthest;
}

// Grid numbers are written for side 0 and a unit in the left half; for the others they are mirrored.
Byte2 ConvertGridNum(const KSBattleGrid& grid, int number, const KSWardlineAI& unit, int side)
{
    const int width = grid.Columns();
    // Cells are numbered row by row. With 10 columns and 8 rows, 23 is row 2, column 3; for a unit
    // in the right half the column becomes 6, and for side 1 the row becomes 5. The clamps keep
    // negative or too large numbers on the grid.
    const int row = std::clamp(number / width, 0, grid.Rows() - 1);
    const int column = std::max(number % width, 0);
    return {grid.FPointToGrid(unit.Position).x < width / 2 ? column : width - 1 - column,
            side == 0 ? row : grid.Rows() - 1 - row};
}

// How the point follows from the selected unit.
struct PointRule
{
    enum Kind
    {
        AtUnit,     // Value: 0 at its position, 1 in the corner that is farthest from it
        InCell,     // one of the Cells
        TowardEnemy // Value: this far toward the nearest enemy core
    };

    int Type;
    int Value;
    std::vector<std::int32_t> Cells;

    Point DoSelectionPos(const OpponentContext& opponent, const KSWardlineAI& unit) const
    {
        const KSBattleGrid& grid = opponent.Battle.Grid;
        // An empty cell list or a Value of 0 means the unit's own position. This also keeps
        // NextItem below from getting an empty list.
        if (Type == InCell ? Cells.empty() : (Type == AtUnit || Type == TowardEnemy) && Value == 0)
            return unit.Position;
        if (Type == AtUnit && Value == 1)
            return FarthestCorner(grid, unit.Position);
        if (Type == InCell)
            return grid.GridToFPoint(ConvertGridNum(grid, opponent.Random.NextItem(Cells), unit, opponent.OwnerSide()));
        const KSWardlineAI* const core =
            Type == TowardEnemy ? opponent.NearestCore(opponent.EnemySide(), unit.Position) : nullptr;
        // Value is a length along the unit vector, not a share of the way: from (0, 0, 0) toward a
        // core at (6, 0, 8), 5 gives about (3, 0, 4). Nothing stops it at the core. Unknown types,
        // and AtUnit with a Value other than 0 or 1, end here without a point.
        return core ? Point(unit.Position + (core->Position - unit.Position).Normalized() * Value) : Point();
    }
};

WLStrategyPos WLStrPosTarget(const StrategyPosition& row, std::vector<std::string>& faults)
{
    const UnitCollection collection{TargetPlayers(row.Parameter1()), row.Parameter2(), row.Parameter3(),
                                    static_cast<CARD_DEPLOY_RULE>(row.Parameter4())};
    // Parameter7 is a number for two of the kinds and a list of cells for InCell, so it is read
    // both ways and a failed number is reported only where one is needed. The rule then continues
    // with 0, the unit's position.
    const std::optional<int> value = Numbers::ParseInt32(row.Parameter7());
    if (!value && row.Parameter6() != PointRule::InCell)
        faults.push_back(row.ID().CombinedID() + ": Parameter7 is not a whole number");
    const PointRule rule{row.Parameter6(), value.value_or(0), NumberLists::Serials(row.Parameter7())};

    return [=, selection = row.Parameter5()](const OpponentContext& opponent, const DeckCard& card, Point) {
        const KSWardlineAI* const unit = DoSelectionTarget(opponent, collection.DoCollection(opponent), selection);
        const Point point = unit ? rule.DoSelectionPos(opponent, *unit) : Point();
        // The raw point may lie on a cell that is closed to the card, so it has to pass through
        // DoGetTargetPos.
        return point ? DoGetTargetPos(opponent, card, *point) : Point();
    };
}

// At an enemy located where the card may be played, or else anywhere.
WLStrategyPos WLStrPosRandom(const StrategyPosition&, std::vector<std::string>&)
{
    return [](const OpponentContext& opponent, const DeckCard& card, Point) {
        // Code 2 means both players of the enemy side. Using the card's own deploy rule as the
        // area keeps to enemies it can reach without being moved far.
        const UnitCollection enemies{TargetPlayers(2), UnitCollection::ByUnit, 0, card.Data->DeployRule};
        if (const UnitList units = enemies.DoCollection(opponent); !units.empty())
            return DoGetTargetPos(opponent, card, opponent.Random.NextItem(units)->Position);
        const KSBattleGrid& grid = opponent.Battle.Grid;
        // The upper bounds are exclusive, so the cell is always within the grid.
        const Byte2 cell{opponent.Random.Range(0, grid.Columns()), opponent.Random.Range(0, grid.Rows())};
        return DoGetTargetPos(opponent, card, grid.GridToFPoint(cell));
    };
}

WLStrategyPos WLStrPosScored(const StrategyPosition&, std::vector<std::string>&)
{
    return [](const OpponentContext& opponent, const DeckCard& card, Point scored) {
        // Without a scored position the card stays in hand.
        return scored ? DoGetTargetPos(opponent, card, *scored) : Point();
    };
}

constexpr std::pair<int, WLStrategyPos (*)(const StrategyPosition&, std::vector<std::string>&)> PositionKinds[] = {
    {0, WLStrPosTarget},
    {1, WLStrPosRandom},
    {2, WLStrPosScored}, // by the units' characteristics
    {3, WLStrPosScored}, // by a spell's damage
};

} // namespace

WLStrategyPos CreateStrategyPos(const CoreObjects::StrategyPosition& row, std::vector<std::string>& faults)
{
    if (const auto make = FindKind(PositionKinds, row.PositionType()))
        return make(row, faults);
    // This result skips DoGetTargetPos, so it isn't adjusted to the card's deploy rule.
    return [](const OpponentContext&, const DeckCard&, Point) { return FVector3::Zero; };
}
