/*
 * Looks up a unit's place in a fixed table by group size and index, and turns it to the group's
 * side.
 */
#include "simulation/units/formation.h"

#include <vector>

FVector3 KSAIFormation::GetPosition(FVector3 centre, int totalCount, int index, int side)
{
    // Across and forward, in half units, for groups of 2 and more.
    static const std::vector<std::pair<int, int>> formations[] = {
        {{-1, 0}, {1, 0}},
        {{0, 1}, {-1, -1}, {1, -1}},
        {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}},
        {{-1, 1}, {1, 1}, {-2, -1}, {0, -1}, {2, -1}},
        {{-2, 1}, {0, 1}, {2, 1}, {-2, -1}, {0, -1}, {2, -1}},
        {{-2, 1}, {0, 1}, {2, 1}, {-3, -1}, {-1, -1}, {1, -1}, {3, -1}},
        {{-3, 1}, {-1, 1}, {1, 1}, {3, 1}, {-3, -1}, {-1, -1}, {1, -1}, {3, -1}},
        {{-2, 2}, {0, 2}, {2, 2}, {-2, 0}, {0, 0}, {2, 0}, {-2, -2}, {0, -2}, {2, -2}},
    };
    if (totalCount < 2 || totalCount > 9)
        return centre;
    // Row 0 holds groups of 2. Unit 1 of 3 reads {-1, -1}, half a unit across and half a unit back
    // before ForSide(); an index out of range takes the last place.
    const auto [x, z] = formations[totalCount - 2][index >= 0 && index < totalCount ? index : totalCount - 1];
    return centre + FVector3{FInt32::Half * x, 0, FInt32::Half * z}.ForSide(side);
}
