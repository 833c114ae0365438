// Layout groups arrange the children of their object. See row_column.h and grid.h.
#pragma once

#include "engine/ui/canvas_node.h"
#include "engine/ui/layout/alignment.h"
#include "engine/ui/rect_part.h"

// How large a layout makes its children, along either direction.
enum class ChildSize
{
    Preferred, // Their preferred size: texts by their content, others by the size of their rectangle.
    Stretched, // They share the whole space.
    Fixed      // By the size of their rectangle, or of a grid's cell.
};
inline EnumNames Names(ChildSize) { return {"Preferred", "Stretched", "Fixed"}; }

class Layout : public RectPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Padding", &Layout::Padding);
        type.Field("Spacing", &Layout::Spacing);
        type.Field("Align", &Layout::Align);
        type.Field("Width", &Layout::Width);
        type.Field("Height", &Layout::Height);
    }

    Vec4 Padding{0, 0, 0, 0}; // Left, top, right, bottom.
    Vec2 Spacing{0, 0};       // Between the children.
    Alignment Align = Alignment::TopLeft;
    ChildSize Width = ChildSize::Preferred;
    ChildSize Height = ChildSize::Preferred;

    // The total size needed, given a width (0: unconstrained).
    Vec2 Measure(const CanvasNode& node, float width) const;
    void Arrange(const CanvasNode& node) const;

private:
    // Both work inside the padding. The room for measuring is infinite where it is unconstrained.
    virtual Vec2 MeasureChildren(const std::vector<CanvasNode*>& children, Vec2 room) const = 0;
    virtual void ArrangeChildren(const std::vector<CanvasNode*>& children, const Rect& room) const = 0;

    Vec2 Edges() const { return {Padding.x + Padding.z, Padding.y + Padding.w}; }
    void Join(CanvasNode& node) override { node.Arranges = this; }
};

// Size hints for the layout that contains the object.
class LayoutItem final : public RectPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Min", &LayoutItem::Min);
        type.Field("Preferred", &LayoutItem::Preferred);
        type.Field("Flexible", &LayoutItem::Flexible);
        type.Field("Ignore", &LayoutItem::Ignore);
    }

    // Below 0: by the content.
    Vec2 Min{-1, -1};
    Vec2 Preferred{-1, -1};
    Vec2 Flexible{0, 0}; // Its share of the leftover space.
    bool Ignore = false; // Placed by its anchors, as if there was no layout.

private:
    void Join(CanvasNode& node) override { node.Item = this; }
};

// Resizes its object to the preferred size of its text or layout.
class FitToContent final : public RectPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Width", &FitToContent::Width);
        type.Field("Height", &FitToContent::Height);
    }

    bool Width = false;
    bool Height = true;

private:
    void Join(CanvasNode& node) override { node.Fits = this; }
};
