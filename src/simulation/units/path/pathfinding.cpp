/*
 * Searches the battle grid with A* and returns a walk as cell centres. Each cell has one lasting
 * Node, and a search stamps the nodes it opens and closes with its own number, so values left by
 * earlier searches don't count. FindPath takes the best node off the heap, closes it and relaxes
 * its neighbours until the end comes off; RetracePath then follows the Parent links back. A node's
 * HeapIndex must match its place in m_OpenSet, which Swap keeps true.
 */
#include "simulation/units/path/pathfinding.h"

#include <cmath>

namespace AStar {

namespace {

constexpr FInt32 BigUnitRadius = FInt32::CreateFromRawValue(2099); // 0.5125
// The order is part of the result: it decides which of equally good nodes enters the heap first,
// and so which of several equal paths is found.
constexpr std::pair<int, int> Neighbours[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};

// Ten times the straight distance, by columns and rows apart.
const auto CostByOffset = [] {
    // One straight step costs 10 and one diagonal 14, from 14.14; 3 columns and 4 rows apart give
    // 50.
    std::array<std::array<int, KSBattleGrid::MaxCells>, KSBattleGrid::MaxCells> costs{};
    for (int x = 0; x < KSBattleGrid::MaxCells; ++x) {
        for (int y = 0; y < KSBattleGrid::MaxCells; ++y)
            costs[x][y] = RoundToInt(std::sqrt(x * x + y * y) * 10);
    }
    return costs;
}();

int HeuristicCostEstimate(Byte2 a, Byte2 b) { return CostByOffset[std::abs(a.x - b.x)][std::abs(a.y - b.y)]; }

std::pair<int, int> Direction(Byte2 from, Byte2 to) { return {to.x - from.x, to.y - from.y}; }

} // namespace

bool Pathfinding::Node::Precedes(const Node& other) const
{
    return std::pair(GCost + HCost, HCost) < std::pair(other.GCost + other.HCost, other.HCost);
}

Pathfinding::Pathfinding(const KSBattleGrid& grid) : m_Grid(grid)
{
    m_Nodes.reserve(grid.Columns() * grid.Rows());
    // Row by row, to match the index NodeAt computes.
    for (int y = 0; y < grid.Rows(); ++y) {
        for (int x = 0; x < grid.Columns(); ++x)
            m_Nodes.push_back({.Cell = {x, y}, .MovementPenalty = grid.MovementPenalty({x, y})});
    }
    m_OpenSet.reserve(m_Nodes.size());
}

void Pathfinding::FindPath(const PathRequest& request, std::vector<FVector3>& waypoints)
{
    waypoints.clear();
    Node& start = NodeAt(m_Grid.FPointToGrid(request.pathStart));
    const Node& end = NodeAt(m_Grid.FPointToGrid(request.pathEnd));
    if (m_Grid.CheckGrid(start.Cell, KSBattleGrid::GRID_MASK_BLOCK) ||
        m_Grid.CheckGrid(end.Cell, KSBattleGrid::GRID_MASK_BLOCK))
        return;

    const bool isBig = request.colliderRadius > BigUnitRadius;
    ++m_SearchID;
    // The start needs no OpenedID or HCost: it is alone in the heap, comes off first and is closed
    // before a neighbour could relax it.
    start.GCost = 0;
    start.HeapIndex = 0;
    m_OpenSet.assign(1, &start);
    while (!m_OpenSet.empty()) {
        Node& node = RemoveFirst();
        node.ClosedID = m_SearchID;
        // Tested when the end leaves the heap, not when it is first reached, since a cheaper way
        // to it may turn up in between.
        if (&node == &end)
            return RetracePath(start, end, waypoints);
        for (const auto& [dx, dy] : Neighbours) {
            const int x = node.Cell.x + dx, y = node.Cell.y + dy;
            if (!m_Grid.IsLegalGrid(x, y))
                continue;
            // The end may be occupied: that is where the target is.
            Node& next = NodeAt({x, y});
            if (next.ClosedID != m_SearchID && (&next == &end || CheckWalkable(next.Cell, isBig)))
                Relax(node, next, end);
        }
    }
}

bool Pathfinding::CheckWalkable(Byte2 cell, bool isBig) const
{
    const auto isBlocked = [&](std::pair<int, int> offset) {
        return m_Grid.CheckGrid({cell.x + offset.first, cell.y + offset.second}, KSBattleGrid::NotWalkable);
    };
    return !isBlocked({0, 0}) && !(isBig && std::ranges::any_of(Neighbours, isBlocked));
}

void Pathfinding::Relax(Node& from, Node& to, const Node& end)
{
    const int cost = from.GCost + HeuristicCostEstimate(from.Cell, to.Cell) + to.MovementPenalty;
    // Until the node is opened in this search its GCost may be an old one, so it isn't compared.
    if (to.OpenedID != m_SearchID) {
        to.OpenedID = m_SearchID;
        to.HCost = HeuristicCostEstimate(to.Cell, end.Cell);
        to.HeapIndex = m_OpenSet.size();
        m_OpenSet.push_back(&to);
    } else if (cost >= to.GCost) {
        return;
    }
    to.GCost = cost;
    to.Parent = &from;
    SiftUp(to);
}

void Pathfinding::RetracePath(const Node& start, const Node& end, std::vector<FVector3>& waypoints) const
{
    // No step has the direction {0, 0}, so the end is always added. The cells (0,0), (1,0), (2,0),
    // (2,1) give (2,1), (2,0) and, as the first step, (1,0), which are then reversed.
    std::pair<int, int> onward;
    for (const Node* node = &end; node != &start; node = node->Parent) {
        const std::pair<int, int> arriving = Direction(node->Parent->Cell, node->Cell);
        if (arriving != onward || node->Parent == &start)
            waypoints.push_back(m_Grid.GridToFPoint(node->Cell));
        onward = arriving;
    }
    std::ranges::reverse(waypoints);
}

Pathfinding::Node& Pathfinding::RemoveFirst()
{
    Node& first = *m_OpenSet.front();
    Node& last = *m_OpenSet.back();
    Swap(first, last);
    m_OpenSet.pop_back();
    // The former last node sinks from the root, changing places with its better child until
    // neither child precedes it.
    for (std::size_t child = 1; child < m_OpenSet.size(); child = 2 * last.HeapIndex + 1) {
        if (child + 1 < m_OpenSet.size() && m_OpenSet[child + 1]->Precedes(*m_OpenSet[child]))
            ++child;
        if (!m_OpenSet[child]->Precedes(last))
            break;
        Swap(last, *m_OpenSet[child]);
    }
    return first;
}

void Pathfinding::SiftUp(Node& node)
{
    while (node.HeapIndex > 0 && node.Precedes(*m_OpenSet[(node.HeapIndex - 1) / 2]))
        Swap(node, *m_OpenSet[(node.HeapIndex - 1) / 2]);
}

void Pathfinding::Swap(Node& a, Node& b)
{
    std::swap(m_OpenSet[a.HeapIndex], m_OpenSet[b.HeapIndex]);
    std::swap(a.HeapIndex, b.HeapIndex);
}

} // namespace AStar
