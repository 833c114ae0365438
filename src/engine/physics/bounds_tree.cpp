/*
 * Builds the hierarchy as one flat list in which each node is directly followed by its subtree, so
 * that Query can step into a branch or jump past it by its size.
 */
#include "engine/physics/bounds_tree.h"

#include <algorithm>

void BoundsTree::Build(std::span<const Bounds> boxes)
{
    std::vector<Node> leaves;
    for (const Bounds& box : boxes)
        leaves.push_back({box, 1, leaves.size()});
    m_Nodes.clear();
    if (!leaves.empty())
        Add(leaves);
}

// Splits at the median of the longest axis.
void BoundsTree::Add(std::span<Node> leaves)
{
    Node node = leaves[0];
    for (const Node& leaf : leaves)
        node.Box = node.Box.Joined(leaf.Box);
    // With n leaves there are n - 1 inner nodes: 4 leaves make 7 nodes.
    node.Size = leaves.size() * 2 - 1;
    m_Nodes.push_back(node);
    if (leaves.size() == 1)
        return;
    const Vec3 size = node.Box.Max - node.Box.Min;
    const int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    const std::size_t half = leaves.size() / 2;
    // Min + Max is twice the centre, which sorts the same.
    std::ranges::nth_element(leaves, leaves.begin() + static_cast<std::ptrdiff_t>(half), {},
                             [axis](const Node& leaf) { return leaf.Box.Min[axis] + leaf.Box.Max[axis]; });
    Add(leaves.first(half));
    Add(leaves.subspan(half));
}
