#include "engine/ui/layout/grid.h"

#include <glm/common.hpp>

#include <cmath>

REGISTER_COMPONENT(Grid, "Grid");

Vec2 Grid::Measure(const CanvasNode& node, float width) const
{
    const float room = width > 0 ? std::max(width - Edges().x, 0.0f) : INFINITY;
    return Total(Divide(ChildrenOf(node), {room, INFINITY})) + Edges();
}

void Grid::Arrange(const CanvasNode& node) const
{
    const Rect& area = node.Transform.Area();
    const Vec2 room = glm::max(area.Size - Edges(), Vec2(0));
    const std::vector<CanvasNode*> children = ChildrenOf(node);
    const Cells cells = Divide(children, room);
    const Vec2 rest = (room - Total(cells)) * PointOf(Align);
    const Vec2 low = area.Min + Vec2(Padding.x, Padding.w) + rest;
    for (std::size_t i = 0; i < children.size(); ++i) {
        const int column = static_cast<int>(i) % cells.Columns, row = static_cast<int>(i) / cells.Columns;
        children[i]->PlaceAt({low + (cells.Size + Spacing) * Vec2(column, cells.Rows - 1 - row), cells.Size});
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
            cells.Size.x = std::max(cells.Size.x, child->Wants().Preferred.x);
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
            cells.Size.y = std::max(cells.Size.y, child->Wants(cells.Size.x).Preferred.y);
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
