// The "quit the game?" dialog, for modules in which the back key leads there.
#pragma once

#include "engine/core/routine.h"

namespace QuitQuestion {

Routine Ask(void (*beforeQuit)() = nullptr);

// What the back key does while the question shows. False when it doesn't.
bool TakeBack();

} // namespace QuitQuestion
