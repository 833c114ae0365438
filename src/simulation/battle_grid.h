// The battlefield's cells, one unit wide and centred on the origin: river, bridges, buildings and no-deploy zones. The
// simulation never sets a no-deploy flag: the view and the AI mark their zones on a copy.
#pragma once

#include "simulation/byte2.h"
#include "simulation/fvector3.h"

#include <array>
#include <optional>

struct FieldData;
struct KSGridComponent;
struct UnitData;

class KSBattleGrid
{
public:
    static constexpr int MaxCells = 32; // per axis: an action word has five bits for a coordinate

    static constexpr int GRID_MASK_BLOCK = 1; // river
    static constexpr int GRID_MASK_BRIGE = 2; // the two centre rows
    static constexpr int GRID_MASK_BUILDING = 4;
    static constexpr int GRID_MASK_DEFENCE_0 = 8; // side 0 may not deploy here
    static constexpr int GRID_MASK_DEFENCE_1 = 16;
    static constexpr int NotWalkable = GRID_MASK_BLOCK | GRID_MASK_BUILDING;
    static constexpr int NotBuildable = NotWalkable | GRID_MASK_BRIGE;

    // Inclusive; it may extend beyond the grid.
    struct Area
    {
        int MinX, MaxX, MinY, MaxY;

        bool operator==(const Area&) const = default;
    };

    explicit KSBattleGrid(const FieldData& field);

    int Columns() const { return m_Columns; }
    int Rows() const { return m_Rows; }
    bool IsLegalGrid(int x, int y) const { return x >= 0 && x < m_Columns && y >= 0 && y < m_Rows; }
    bool CheckGrid(Byte2 cell, int mask) const
    {
        return IsLegalGrid(cell.x, cell.y) && (m_Flags[cell.y][cell.x] & mask);
    }
    static int GetDefenceMask(int side) { return side == 1 ? GRID_MASK_DEFENCE_1 : GRID_MASK_DEFENCE_0; }

    // The extra path cost of entering the cell: river banks are avoided.
    int MovementPenalty(Byte2 cell) const;

    Byte2 FPointToGrid(FVector3 point) const;        // clamped to the grid
    FVector3 GridToFPoint(Byte2 cell) const;         // its centre
    FVector3 PointToGridPoint(FVector3 point) const; // the centre of the cell under the point
    FVector3 ClampToField(FVector3 point) const;
    static FVector3 GetGridOffsetFPos(const UnitData& unit, FVector3 point, int side);

    // Footprints of even size are mirrored between the sides.
    static Area GetGridMinMax(Byte2 cell, int width, int height, int side);
    bool CheckGridCanBePlaced(const UnitData& unit, Byte2 cell, int side) const;
    // Blocks the footprint's cells, unless one of them can't be built on.
    std::optional<Area> PlacedOnGrid(const KSGridComponent& footprint, Byte2 cell, int side);
    void RemoveFromGrid(const Area& area);
    int Revision() const { return m_Revision; } // incremented whenever a flag may have changed

    // The centre of the nearest cell on which the footprint touches no flag of the mask; nullopt when there is no room.
    std::optional<FVector3> PointToGridPointEx(FVector3 point, int side, int mask, int width, int height) const;
    // Where a dropped card lands. A spell has no unit.
    std::optional<FVector3> PointToGridPointEx(const UnitData* unit, FVector3 point, int side) const;

    // Closes the field's area 0, 1 or 2 to the side.
    void AppendDefenceArea(int list, int side);
    // Closes all but the cells within `radius` steps around the cell.
    void UpdateDefenceArea(Byte2 cell, int radius, int side);
    // Opens everything.
    void DependDefenceArea(int side);
    // Whether the point lies outside that area. False for an area that doesn't exist.
    bool CheckPointInDefenceArea(int list, int side, FVector3 point) const;

private:
    Area All() const { return {0, m_Columns - 1, 0, m_Rows - 1}; }
    int FirstCentreRow() const { return (m_Rows - 2) / 2; }
    Byte2 ForSide(Byte2 cellOfSide1, int side) const;
    bool IsFree(const Area& area, int mask) const;
    void SetFlags(const Area& area, int mask, bool on);

    const FieldData* m_Field;
    int m_Columns;
    int m_Rows;
    int m_Revision = 0;
    std::array<std::array<std::uint8_t, MaxCells>, MaxCells> m_Flags{}; // by row and column
};
