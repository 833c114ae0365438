// A* over the battle grid. Costs are integers and ties break in a fixed order, so every machine finds the same path.
#pragma once

#include "simulation/battle_grid.h"

#include <vector>

namespace AStar {

struct PathRequest
{
    FVector3 pathStart;
    FVector3 pathEnd;
    FInt32 colliderRadius; // A big unit keeps one cell away from obstacles.
};

class Pathfinding
{
public:
    explicit Pathfinding(const KSBattleGrid& grid);

    // The first step, every turn and the end, as cell centres. Empty when there is no path or nothing to walk.
    void FindPath(const PathRequest& request, std::vector<FVector3>& waypoints);

private:
    struct Node
    {
        Byte2 Cell;
        int MovementPenalty = 0;
        int GCost = 0;
        int HCost = 0;
        Node* Parent = nullptr;
        int OpenedID = 0; // of the last search that reached it, so that nothing needs clearing
        int ClosedID = 0;
        std::size_t HeapIndex = 0;

        bool Precedes(const Node& other) const;
    };

    Node& NodeAt(Byte2 cell) { return m_Nodes[cell.y * m_Grid.Columns() + cell.x]; }
    bool CheckWalkable(Byte2 cell, bool isBig) const;
    void Relax(Node& from, Node& to, const Node& end);
    void RetracePath(const Node& start, const Node& end, std::vector<FVector3>& waypoints) const;

    // The open set, a binary heap.
    Node& RemoveFirst();
    void SiftUp(Node& node);
    void Swap(Node& a, Node& b);

    const KSBattleGrid& m_Grid;
    std::vector<Node> m_Nodes;
    std::vector<Node*> m_OpenSet;
    int m_SearchID = 0;
};

} // namespace AStar
