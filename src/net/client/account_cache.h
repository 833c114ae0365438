// A snapshot of the player's balances before a request that changes them, so that screens can count up from there.
#pragma once

#include "engine/core/event.h"

namespace KSGameTools {

// Keeps the account's currencies and level in the stored settings. Before a login it does nothing.
void AccountCache(bool includeBackpack);

// Raised when what the backpacks hold is to be counted, too.
extern Event<> OnBackpackCache;

} // namespace KSGameTools
