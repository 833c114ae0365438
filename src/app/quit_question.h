// The "quit the game?" dialog, for modules in which the back key leads there.
#pragma once

#include "engine/core/routine.h"

namespace QuitQuestion {

Routine Ask(void (*beforeQuit)() = nullptr);
bool IsAsked();

// Dismisses the question, as the back key does. False if it isn't shown.
bool Dismiss();

} // namespace QuitQuestion
