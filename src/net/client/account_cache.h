// A snapshot of what the player has, so that screens can tell what is new. RequestOnce() takes it before each request.
#pragma once

#include "engine/core/event.h"

namespace KSGameTools {

// Saves the account's currencies in the stored settings. Before a login it does nothing.
void AccountCache(bool includeBackpack);

// Raised when the backpacks should be snapshotted too.
extern Event<> OnBackpackCache;

} // namespace KSGameTools
