// Horizontal and vertical layout groups.
#pragma once

#include "engine/ui/layout/layout.h"

class LineLayout : public Layout
{
protected:
    explicit LineLayout(int axis) : m_Axis(axis) {}

private:
    Vec2 MeasureChildren(const std::vector<CanvasNode*>& children, Vec2 room) const override;
    void ArrangeChildren(const std::vector<CanvasNode*>& children, const Rect& room) const override;

    std::vector<Vec2> Sizes(const std::vector<CanvasNode*>& children, Vec2 room) const;
    std::vector<float> Share(const std::vector<CanvasNode*>& children, const std::vector<SizeRequest>& wishes,
                             float room) const;
    Vec2 Total(const std::vector<Vec2>& sizes) const;
    ChildSize Mode(int axis) const { return axis == 0 ? Width : Height; }

    int m_Axis; // The main axis: 0 is x, 1 is y.
};

class Row final : public LineLayout
{
public:
    Row() : LineLayout(0) {}
};

class Column final : public LineLayout
{
public:
    Column() : LineLayout(1) {}
};
