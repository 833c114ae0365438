// A bounding volume hierarchy: finds the few boxes that a ray or another box may touch without looking at all of them.
#pragma once

#include "engine/physics/geometry.h"

#include <cstddef>
#include <span>
#include <vector>

class BoundsTree
{
public:
    void Build(std::span<const Bounds> boxes);

    // Calls visit(index) for every box that passes the test; branches whose bounds fail it are skipped.
    template <class Test, class Visit> void Query(Test test, Visit visit) const
    {
        for (std::size_t i = 0; i < m_Nodes.size();) {
            const Node& node = m_Nodes[i];
            const bool passes = test(node.Box);
            if (passes && node.Size == 1)
                visit(node.Index);
            i += passes ? 1 : node.Size;
        }
    }

private:
    struct Node
    {
        Bounds Box;
        std::size_t Size = 1;  // The size of its subtree, which follows it in the list.
        std::size_t Index = 0; // The index of a leaf's box.
    };
    void Add(std::span<Node> leaves);

    std::vector<Node> m_Nodes;
};
