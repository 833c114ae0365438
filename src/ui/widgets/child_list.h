// Short, non-virtualized lists. Use a ListView for long ones.
#pragma once

#include "engine/core/assets/templates.h"
#include "ui/widgets/transform_restorable.h"

// Shows that many children of the root and returns their components. Missing ones are instantiated from the template;
// extra ones are hidden and reused later. One that the guide has lifted out of the list still belongs to it.
template <class Cell> std::vector<Cell*> ShowChildren(SceneObject& root, const Template& cell, std::size_t count)
{
    while (root.ChildCount() < count)
        Instantiate(cell, &root);
    std::vector<Cell*> cells;
    for (std::size_t i = 0; i < root.ChildCount(); ++i) {
        root.Child(i).Active(i < count);
        if (i < count)
            cells.push_back(TransformRestorable::Original(root.Child(i)).Get<Cell>());
    }
    return cells;
}
