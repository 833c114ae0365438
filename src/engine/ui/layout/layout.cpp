#include "engine/ui/layout/layout.h"

#include <glm/common.hpp>

#include <cmath>

REGISTER_COMPONENT(LayoutItem, "LayoutItem");
REGISTER_COMPONENT(FitToContent, "FitToContent");

static std::vector<CanvasNode*> ArrangedChildrenOf(const CanvasNode& node)
{
    std::vector<CanvasNode*> children;
    for (CanvasNode* child : node.Children)
        if (child->Arranged())
            children.push_back(child);
    return children;
}

Vec2 Layout::Measure(const CanvasNode& node, float width) const
{
    const float room = width > 0 ? std::max(width - Edges().x, 0.0f) : INFINITY;
    return MeasureChildren(ArrangedChildrenOf(node), {room, INFINITY}) + Edges();
}

void Layout::Arrange(const CanvasNode& node) const
{
    const Rect& area = node.Transform.Area();
    const Rect room{area.Min + Vec2(Padding.x, Padding.w), glm::max(area.Size - Edges(), Vec2(0))};
    ArrangeChildren(ArrangedChildrenOf(node), room);
}
