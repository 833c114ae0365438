// What the player owns before a request that changes it, so that screens can count up from there when it is answered.
#pragma once

#include "engine/core/event.h"

namespace KSGameTools {

// Keeps the account's currencies and level in the stored settings. Before a login it does nothing.
void AccountCache(bool includeBackpack);

// Raised when what the backpacks hold is to be counted, too.
extern Event<> OnBackpackCache;

} // namespace KSGameTools
