// Formations: the positions of a group's units around its centre.
#pragma once

#include "simulation/fvector3.h"

namespace KSAIFormation {

// For groups of 2 to 9; any other size is placed at the centre. Side 1 is mirrored.
FVector3 GetPosition(FVector3 centre, int totalCount, int index, int side);

} // namespace KSAIFormation
