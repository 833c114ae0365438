/*
 * Keeps a byte of flags for each cell and works out from it where something can stand, be built or
 * be dropped. The constructor marks the centre rows and the river; after that, flags change
 * through SetFlags(), which also moves the revision on. Points become cells, footprints become
 * areas around an anchor cell, and IsFree() tests an area against a mask. If the wanted cell is
 * taken, PointToGridPointEx() searches outwards from it.
 */
#include "simulation/battle_grid.h"

#include "simulation/battle_tables.h"

namespace {

// Visits the cells around the centre in diamond rings, until `visit` returns true. The sides start on opposite ends, so
// that both get the same result from their own point of view.
template <class Visit> void WalkSpiral(Byte2 centre, int rings, int side, Visit visit)
{
    // Ring r holds the 4r cells that are r steps away along the axes; the centre itself is not
    // visited. Ring 1 runs (1, 0), (0, 1), (-1, 0), (0, -1) for side 1 and starts at (-1, 0) for
    // side 0. Cells may lie off the grid, so `visit` must cope with them.
    for (int ring = 1; ring <= rings; ++ring) {
        for (int quarter = 0; quarter < 4; ++quarter) {
            for (int e = ring; e > 0; --e) {
                const std::pair<int, int> offsets[] = {{e, ring - e}, {e - ring, e}, {-e, e - ring}, {ring - e, -e}};
                const auto [dx, dy] = offsets[(quarter + (side == 1 ? 0 : 2)) % 4];
                if (visit(centre.x + dx, centre.y + dy))
                    return;
            }
        }
    }
}

} // namespace

KSBattleGrid::KSBattleGrid(const FieldData& field) : m_Field(&field), m_Columns(field.Width), m_Rows(field.Height)
{
    SetFlags({0, m_Columns - 1, FirstCentreRow(), FirstCentreRow() + 1}, GRID_MASK_BRIGE, true);
    for (const FVector3 point : field.River) {
        const Byte2 cell = FPointToGrid(point);
        // Assigned, not added: a river cell in the centre rows loses its bridge flag, and the
        // cells that keep it are the crossings.
        m_Flags[cell.y][cell.x] = GRID_MASK_BLOCK;
    }
}

int KSBattleGrid::MovementPenalty(Byte2 cell) const
{
    const bool isBank = (cell.y == FirstCentreRow() - 1 && CheckGrid({cell.x, cell.y + 1}, GRID_MASK_BLOCK)) ||
                        (cell.y == FirstCentreRow() + 2 && CheckGrid({cell.x, cell.y - 1}, GRID_MASK_BLOCK));
    return isBank ? 10 : 0;
}

Byte2 KSBattleGrid::FPointToGrid(FVector3 point) const
{
    return {std::clamp((point.x + m_Columns / 2).ToInt(), 0, m_Columns - 1),
            std::clamp((point.z + m_Rows / 2).ToInt(), 0, m_Rows - 1)};
}

FVector3 KSBattleGrid::GridToFPoint(Byte2 cell) const
{
    return {FInt32::Half + (cell.x - m_Columns / 2), 0, FInt32::Half + (cell.y - m_Rows / 2)};
}

FVector3 KSBattleGrid::PointToGridPoint(FVector3 point) const
{
    // The sign is tested on the value itself, because -0.3 and 0.3 both truncate to 0 but belong
    // to the cells at -0.5 and 0.5. With a half of 9 the result stays within -8.5 and 8.5.
    const auto centre = [](FInt32 value, int half) {
        return std::clamp(value.ToInt(), 1 - half, half - 1) + (value < 0 ? -FInt32::Half : FInt32::Half);
    };
    return {centre(point.x, m_Columns / 2), 0, centre(point.z, m_Rows / 2)};
}

FVector3 KSBattleGrid::ClampToField(FVector3 point) const
{
    const FInt32 halfWidth = FInt32::Half * m_Columns, halfHeight = FInt32::Half * m_Rows;
    return {std::clamp(point.x, -halfWidth, halfWidth), point.y, std::clamp(point.z, -halfHeight, halfHeight)};
}

FVector3 KSBattleGrid::GetGridOffsetFPos(const UnitData& unit, FVector3 point, int side)
{
    return unit.Footprint ? point + unit.Footprint->Offset.ForSide(side) : point;
}

KSBattleGrid::Area KSBattleGrid::GetGridMinMax(Byte2 cell, int width, int height, int side)
{
    // An anchor of 10 and a size of 4 give 8 to 11 for side 1 and 9 to 12 for side 0. A size of 3
    // gives 9 to 11 for both.
    const auto first = [&](int anchor, int size) {
        return side == 1 ? anchor - size / 2 : anchor + size / 2 - size + 1;
    };
    const int x = first(cell.x, width), y = first(cell.y, height);
    return {x, x + width - 1, y, y + height - 1};
}

bool KSBattleGrid::CheckGridCanBePlaced(const UnitData& unit, Byte2 cell, int side) const
{
    return !unit.Footprint || IsFree(GetGridMinMax(cell, unit.Footprint->Width, unit.Footprint->Height, side),
                                     NotBuildable | GetDefenceMask(side));
}

std::optional<KSBattleGrid::Area> KSBattleGrid::PlacedOnGrid(const KSGridComponent& footprint, Byte2 cell, int side)
{
    const Area area = GetGridMinMax(cell, footprint.Width, footprint.Height, side);
    if (!IsFree(area, NotBuildable))
        return std::nullopt;
    SetFlags(area, GRID_MASK_BUILDING, true);
    return area;
}

// Takes the area that PlacedOnGrid() returned. That refuses overlaps, so no other building's cells
// are opened here.
void KSBattleGrid::RemoveFromGrid(const Area& area) { SetFlags(area, GRID_MASK_BUILDING, false); }

std::optional<FVector3> KSBattleGrid::PointToGridPointEx(FVector3 point, int side, int mask, int width,
                                                         int height) const
{
    if (width == 0 || height == 0)
        return PointToGridPoint(point);
    std::optional<FVector3> found;
    const auto fits = [&](int x, int y) {
        if (IsLegalGrid(x, y) && IsFree(GetGridMinMax({x, y}, width, height, side), mask))
            found = GridToFPoint({x, y});
        return found.has_value();
    };
    // The cell under the point is tried first, since the walk starts at ring 1. With 32 rows the
    // search gives up after 48 rings.
    if (const Byte2 cell = FPointToGrid(point); !fits(cell.x, cell.y))
        WalkSpiral(cell, m_Rows * 3 / 2, side, fits);
    return found;
}

std::optional<FVector3> KSBattleGrid::PointToGridPointEx(const UnitData* unit, FVector3 point, int side) const
{
    if (!unit)
        return PointToGridPoint(point);
    if (const auto& footprint = unit->Footprint)
        return PointToGridPointEx(point, side, NotBuildable | GetDefenceMask(side), footprint->Width,
                                  footprint->Height);
    // Flying units ignore the river and buildings, but not the no-deploy zone. Ground units may
    // land on a bridge, where a footprint may not.
    const int mask = GetDefenceMask(side) | (unit->FlyUnit == KSGlobalEnum::UNIT_MOVE_TYPE::FLY ? 0 : NotWalkable);
    return CheckGrid(FPointToGrid(point), mask) ? PointToGridPointEx(point, side, mask, 1, 1) : PointToGridPoint(point);
}

void KSBattleGrid::AppendDefenceArea(int list, int side)
{
    if (list < 0 || list > 2)
        return;
    for (const Byte2 listed : m_Field->DefenceAreas[list]) {
        const Byte2 cell = ForSide(listed, side);
        SetFlags({cell.x, cell.x, cell.y, cell.y}, GetDefenceMask(side), true);
    }
}

void KSBattleGrid::UpdateDefenceArea(Byte2 cell, int radius, int side)
{
    SetFlags(All(), GetDefenceMask(side), true);
    // Radius 1 opens four cells and radius 2 twelve; the centre stays closed. Returning false
    // keeps the walk going to the last ring.
    WalkSpiral(cell, radius, side, [&](int x, int y) {
        SetFlags({x, x, y, y}, GetDefenceMask(side), false);
        return false;
    });
}

void KSBattleGrid::DependDefenceArea(int side) { SetFlags(All(), GetDefenceMask(side), false); }

bool KSBattleGrid::CheckPointInDefenceArea(int list, int side, FVector3 point) const
{
    // The lists are written for side 1. ForSide() is its own inverse, so it also turns a cell of
    // side 0 back into their terms.
    return list >= 0 && list <= 2 &&
           !std::ranges::count(m_Field->DefenceAreas[list], ForSide(FPointToGrid(point), side));
}

Byte2 KSBattleGrid::ForSide(Byte2 cell, int side) const
{
    return side == 1 ? cell : Byte2(m_Columns - 1 - cell.x, m_Rows - 1 - cell.y);
}

bool KSBattleGrid::IsFree(const Area& area, int mask) const
{
    // Two opposite corners are enough for a rectangle, and this check keeps the indices below in
    // range.
    if (!IsLegalGrid(area.MinX, area.MinY) || !IsLegalGrid(area.MaxX, area.MaxY))
        return false;
    for (int y = area.MinY; y <= area.MaxY; ++y) {
        for (int x = area.MinX; x <= area.MaxX; ++x) {
            if (m_Flags[y][x] & mask)
                return false;
        }
    }
    return true;
}

void KSBattleGrid::SetFlags(const Area& area, int mask, bool on)
{
    ++m_Revision;
    for (int y = std::max(area.MinY, 0); y <= std::min(area.MaxY, m_Rows - 1); ++y) {
        for (int x = std::max(area.MinX, 0); x <= std::min(area.MaxX, m_Columns - 1); ++x)
            m_Flags[y][x] = static_cast<std::uint8_t>(on ? m_Flags[y][x] | mask : m_Flags[y][x] & ~mask);
    }
}
