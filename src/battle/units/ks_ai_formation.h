// Where the units of a group stand around their centre.
#pragma once

#include "battle/engine/fvector3.h"

namespace KSAIFormation {

// For groups of 2 to 9; any other stands on the centre. Side 1 is mirrored.
FVector3 GetPosition(FVector3 centre, int totalCount, int index, int side);

} // namespace KSAIFormation
