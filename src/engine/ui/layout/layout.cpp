#include "engine/ui/layout/layout.h"

REGISTER_COMPONENT(LayoutItem, "LayoutItem");
REGISTER_COMPONENT(FitToContent, "FitToContent");

std::vector<CanvasNode*> Layout::ChildrenOf(const CanvasNode& node)
{
    std::vector<CanvasNode*> children;
    for (CanvasNode* child : node.Children)
        if (child->Arranged())
            children.push_back(child);
    return children;
}
