#include "engine/ui/layout.h"

static const RegisterComponent<LayoutItem> registeredItem("LayoutItem");
static const RegisterComponent<FitToContent> registeredFit("FitToContent");

std::vector<CanvasNode*> Layout::ChildrenOf(const CanvasNode& node)
{
    std::vector<CanvasNode*> children;
    for (CanvasNode* child : node.Children)
        if (child->Arranged())
            children.push_back(child);
    return children;
}
