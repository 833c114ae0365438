// Short lists whose cells are all there at once. Long ones take a ListView.
#pragma once

#include "engine/core/assets/templates.h"

// Shows so many children of the root and returns their components. Those that are missing are made from the template;
// the rest is hidden and kept for later.
template <class Cell> std::vector<Cell*> ShowChildren(SceneObject& root, const Template& cell, std::size_t count)
{
    while (root.ChildCount() < count)
        Instantiate(cell, &root);
    std::vector<Cell*> cells;
    for (std::size_t i = 0; i < root.ChildCount(); ++i) {
        root.Child(i).Active(i < count);
        if (i < count)
            cells.push_back(root.Child(i).Get<Cell>());
    }
    return cells;
}
