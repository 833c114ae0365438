// A snapshot of the player's balances before a request that changes them, so that screens can count up from there.
#pragma once

#include "engine/core/event.h"

namespace KSGameTools {

// Saves the account's currencies and level in the stored settings. Before a login it does nothing.
void AccountCache(bool includeBackpack);

// Raised when the backpacks should be snapshotted too.
extern Event<> OnBackpackCache;

} // namespace KSGameTools
