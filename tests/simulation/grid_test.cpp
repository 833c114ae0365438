/*
 * Checks the battle grid and the path search on one hand-made field. World points have their
 * origin in the middle and cells count from a corner, so x shifts by 9 and z by 15 on the way
 * between them. The tests change the grid through placed footprints and defence areas, then look
 * at how drops, placements and paths answer. Later steps of a test build on what the earlier ones
 * left on the grid.
 */
#include "simulation/battle_tables.h"
#include "simulation/units/formation.h"
#include "simulation/units/path/pathfinding.h"

#include <gtest/gtest.h>

namespace {

// 18 x 30 cells; the river covers the left half of the rows 14 and 15.
class Grid : public testing::Test
{
protected:
    static FieldData MakeField()
    {
        FieldData field;
        field.Width = 18;
        field.Height = 30;
        for (int x = -9; x < 0; ++x) {
            for (const FInt32 z : {-FInt32::Half, FInt32::Half})
                field.River.push_back({x + FInt32::Half, 0, z});
        }
        // Row 31 lies outside the 30 rows, so this area can close just one cell, 2,3 or its mirror
        // image.
        field.DefenceAreas[0] = {{2, 3}, {2, 31}};
        return field;
    }

    std::vector<Byte2> Path(Byte2 from, Byte2 to, FInt32 radius = FInt32::Half)
    {
        // The leftover point proves that FindPath replaces the content; otherwise the empty paths
        // below would not come back empty.
        std::vector<FVector3> points{FVector3::One};
        m_Paths.FindPath({m_Grid.GridToFPoint(from), m_Grid.GridToFPoint(to), radius}, points);
        std::vector<Byte2> cells;
        for (const FVector3 point : points)
            cells.push_back(m_Grid.FPointToGrid(point));
        return cells;
    }

    // Asks for the defence mask alone, so river cells count as open and a side with nothing closed
    // gets 18 * 30 = 540.
    int CountOpen(int side) const
    {
        int count = 0;
        for (int cell = 0; cell < 18 * 30; ++cell)
            count += !m_Grid.CheckGrid({cell % 18, cell / 18}, KSBattleGrid::GetDefenceMask(side));
        return count;
    }

    const FieldData m_Field = MakeField();
    KSBattleGrid m_Grid{m_Field};
    AStar::Pathfinding m_Paths{m_Grid};
};

} // namespace

TEST_F(Grid, PointsAndCellsConvertAndClamp)
{
    EXPECT_EQ(m_Grid.FPointToGrid({}), Byte2(9, 15));
    EXPECT_EQ(m_Grid.FPointToGrid({40, 0, -40}), Byte2(17, 0));
    EXPECT_EQ(m_Grid.GridToFPoint({0, 0}), FVector3::Parse("-8.5,0,-14.5"));
    // -0.2 rounds down to column 8, whose centre is -0.5; 40 is clamped to row 29 at 14.5; the
    // height is dropped.
    EXPECT_EQ(m_Grid.PointToGridPoint(FVector3::Parse("-0.2,3,40")), FVector3::Parse("-0.5,0,14.5"));
    EXPECT_EQ(KSAIFormation::GetPosition({}, 3, 0, 1), FVector3::Parse("0,0,-0.5"));
    EXPECT_EQ(KSAIFormation::GetPosition({}, 3, 5, 0), FVector3::Parse("0.5,0,-0.5"));
    // The square of 18000 is capped at FInt32::MaxValue, so the result is the root of that.
    EXPECT_EQ(FVector3::DistanceXZ({-9000, 0, 0}, {9000, 0, 0}), FInt32::Sqrt(FInt32::MaxValue));
}

TEST_F(Grid, AFootprintIsMirroredBetweenTheSidesAndNeedsFreeLand)
{
    const KSGridComponent building{2, 2, {}};
    EXPECT_EQ(m_Grid.PlacedOnGrid(building, {5, 5}, 0), (KSBattleGrid::Area{5, 6, 5, 6}));
    // Side 1 would take 4 to 5 in both directions and meet side 0's 5 to 6 in cell 5,5.
    EXPECT_FALSE(m_Grid.PlacedOnGrid(building, {5, 5}, 1));
    EXPECT_FALSE(m_Grid.PlacedOnGrid(building, {12, 13}, 0)) << "on the bridge";
    EXPECT_FALSE(m_Grid.PlacedOnGrid(building, {17, 5}, 0));
    m_Grid.RemoveFromGrid({5, 6, 5, 6});
    EXPECT_EQ(m_Grid.PlacedOnGrid(building, {5, 5}, 1), (KSBattleGrid::Area{4, 5, 4, 5}));
}

TEST_F(Grid, ADropLandsOnTheNearestOpenCellOrNowhere)
{
    UnitData walker, flier;
    flier.FlyUnit = KSGlobalEnum::UNIT_MOVE_TYPE::FLY;
    const auto lands = [&](const UnitData& unit, Byte2 cell, int side) {
        const auto point = m_Grid.PointToGridPointEx(&unit, m_Grid.GridToFPoint(cell), side);
        return point ? std::optional(m_Grid.FPointToGrid(*point)) : std::nullopt;
    };
    EXPECT_EQ(lands(walker, {3, 14}, 0), Byte2(3, 13));
    EXPECT_EQ(lands(flier, {3, 14}, 0), Byte2(3, 14));

    // The second argument is the side kept out: 0,1 closes cell 2,3 to side 1, and 0,0 closes the
    // mirrored cell 17 - 2, 29 - 3 to side 0.
    m_Grid.AppendDefenceArea(0, 0);
    m_Grid.AppendDefenceArea(0, 1);
    EXPECT_EQ(lands(walker, {2, 3}, 1), Byte2(3, 3));
    EXPECT_EQ(lands(walker, {15, 26}, 0), Byte2(14, 26));
    EXPECT_FALSE(m_Grid.CheckPointInDefenceArea(0, 0, m_Grid.GridToFPoint({15, 26})));

    m_Grid.UpdateDefenceArea({5, 5}, 2, 0);
    EXPECT_EQ(CountOpen(0), 12);
    m_Grid.UpdateDefenceArea({5, 5}, 0, 0);
    EXPECT_EQ(lands(walker, {5, 5}, 0), std::nullopt);
    m_Grid.DependDefenceArea(0);
    EXPECT_EQ(std::pair(CountOpen(0), CountOpen(1)), std::pair(540, 539));
}

TEST_F(Grid, AFootprintCanBePlacedOnlyOnOpenCellsInsideTheField)
{
    UnitData walker, tower;
    // Three cells reach one to each side of the middle: 0,8 would need column -1, 5,13 the river
    // row 14, and 3,3 the cell 2,3 that is closed to side 1.
    tower.Footprint = {3, 3, {}};
    m_Grid.AppendDefenceArea(0, 1);
    const struct
    {
        Byte2 Cell;
        int Side;
        bool Fits;
    } cases[] = {{{5, 8}, 0, true}, {{0, 8}, 0, false}, {{5, 13}, 0, false}, {{3, 3}, 0, true}, {{3, 3}, 1, false}};
    for (const auto& [cell, side, fits] : cases) {
        // The plus turns the byte coordinates into int, which print as numbers instead of
        // characters.
        EXPECT_EQ(m_Grid.CheckGridCanBePlaced(tower, cell, side), fits) << +cell.x << " " << +cell.y << " " << side;
        EXPECT_TRUE(m_Grid.CheckGridCanBePlaced(walker, cell, side));
    }
}

TEST_F(Grid, APathHasItsFirstStepItsTurnsAndItsEnd)
{
    using Cells = std::vector<Byte2>;
    EXPECT_EQ(Path({2, 2}, {7, 2}), (Cells{{3, 2}, {7, 2}}));
    EXPECT_EQ(Path({2, 2}, {3, 3}), (Cells{{3, 3}}));
    EXPECT_EQ(Path({2, 2}, {2, 2}), Cells{});
    EXPECT_EQ(Path({2, 2}, {2, 14}), Cells{}) << "in the river";
    // Around the river's end, without stepping on its bank.
    EXPECT_EQ(Path({8, 12}, {8, 17}), (Cells{{9, 13}, {9, 16}, {8, 17}}));
    EXPECT_EQ(Path({8, 11}, {8, 18}, 1), (Cells{{9, 12}, {10, 13}, {10, 16}, {8, 18}})) << "a big unit keeps away";

    m_Grid.PlacedOnGrid({1, 1, {}}, {7, 2}, 0);
    EXPECT_EQ(Path({2, 2}, {7, 2}).back(), Byte2(7, 2)) << "the end may be occupied";
    // A straight walk through 7,2 would also have two steps, so the size alone does not show the
    // detour.
    EXPECT_EQ(Path({6, 2}, {8, 2}).size(), 2u);
    EXPECT_NE(Path({6, 2}, {8, 2}).front(), Byte2(7, 2));
}
