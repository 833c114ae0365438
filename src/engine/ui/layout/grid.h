// Children in cells of one size, row by row from the top.
#pragma once

#include "engine/ui/layout/layout.h"

class Grid final : public Layout
{
public:
    static void Describe(auto& type)
    {
        Layout::Describe(type);
        type.Field("Cell", &Grid::Cell);
        type.Field("Columns", &Grid::Columns);
    }

    Grid() { Width = Height = ChildSize::Fixed; }

    Vec2 Cell{100, 100}; // Where the size is Fixed. Stretched cells are at least as wide.
    int Columns = 0;     // 0: as many as fit.

private:
    Vec2 MeasureChildren(const std::vector<CanvasNode*>& children, Vec2 room) const override;
    void ArrangeChildren(const std::vector<CanvasNode*>& children, const Rect& room) const override;

    struct Cells
    {
        int Columns = 0, Rows = 0;
        Vec2 Size{0, 0};
    };
    Cells Divide(const std::vector<CanvasNode*>& children, Vec2 room) const;
    Vec2 Total(const Cells& cells) const;
};
