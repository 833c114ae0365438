// Runs several routines at once, until the last has ended. They stop with the routine that waits for them.
#pragma once

#include "engine/core/routine.h"

#include <vector>

namespace Guides {

Routine RunTogether(std::vector<Routine> routines);

} // namespace Guides
