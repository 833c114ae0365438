#include "engine/ui/layout/grid.h"

#include <glm/common.hpp>

#include <cmath>

REGISTER_COMPONENT(Grid, "Grid");

Vec2 Grid::MeasureChildren(const std::vector<CanvasNode*>& children, Vec2 room) const
{
    return Total(Divide(children, room));
}

void Grid::ArrangeChildren(const std::vector<CanvasNode*>& children, const Rect& room) const
{
    const Cells cells = Divide(children, room.Size);
    const Vec2 low = room.Min + (room.Size - Total(cells)) * PointOf(Align);
    const int free = cells.Rows * cells.Columns - static_cast<int>(children.size());
    for (std::size_t i = 0; i < children.size(); ++i) {
        const int column = static_cast<int>(i) % cells.Columns, row = static_cast<int>(i) / cells.Columns;
        const float indent = row == cells.Rows - 1 ? static_cast<float>(free) * PointOf(Align).x : 0; // The last row.
        const Vec2 place(static_cast<float>(column) + indent, cells.Rows - 1 - row);
        children[i]->PlaceAt({low + (cells.Size + Spacing) * place, cells.Size});
    }
}

Grid::Cells Grid::Divide(const std::vector<CanvasNode*>& children, Vec2 room) const
{
    const int count = static_cast<int>(children.size());
    Cells cells;
    if (count == 0)
        return cells;
    cells.Size = Cell;
    if (Width == ChildSize::Preferred) {
        cells.Size.x = 0;
        for (CanvasNode* child : children)
            cells.Size.x = std::max(cells.Size.x, child->RequestedSize().Preferred.x);
    }
    cells.Columns = Columns > 0 ? Columns : count;
    if (Columns <= 0 && std::isfinite(room.x)) {
        const float fitting = (room.x + Spacing.x) / std::max(cells.Size.x + Spacing.x, 1.0f);
        cells.Columns = std::max(static_cast<int>(fitting + 0.001f), 1);
    }
    if (Width == ChildSize::Stretched && std::isfinite(room.x))
        cells.Size.x = (room.x - Spacing.x * static_cast<float>(cells.Columns - 1)) / static_cast<float>(cells.Columns);

    cells.Rows = (count + cells.Columns - 1) / cells.Columns;
    if (Height == ChildSize::Preferred) {
        cells.Size.y = 0;
        for (CanvasNode* child : children)
            cells.Size.y = std::max(cells.Size.y, child->RequestedSize(cells.Size.x).Preferred.y);
    } else if (Height == ChildSize::Stretched && std::isfinite(room.y)) {
        cells.Size.y = (room.y - Spacing.y * static_cast<float>(cells.Rows - 1)) / static_cast<float>(cells.Rows);
    }
    return cells;
}

Vec2 Grid::Total(const Cells& cells) const
{
    const Vec2 count(cells.Columns, cells.Rows);
    return glm::max(cells.Size * count + Spacing * (count - 1.0f), Vec2(0));
}
