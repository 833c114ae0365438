// The cards and items of which a player can own only one.
#pragma once

#include "coreobjects/records/items.h"
#include "coreobjects/records/player/account.h"

namespace KSLimitDataCenter {

// Null for a record without a limit.
CoreObjects::Limit* GetLimit(const CoreID& id);
inline bool IsLimit(const CoreID& id) { return GetLimit(id) != nullptr; }

// Whether the id itself is in the player's card or item backpack.
bool InBackpack(const CoreObjects::Account& account, const CoreID& id);

} // namespace KSLimitDataCenter
