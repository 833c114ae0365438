// The cards and items of which a player can have but one.
#pragma once

#include "coreobjects/records/items.h"
#include "coreobjects/records/player/account.h"

namespace KSLimitDataCenter {

// None for a record without a limit.
CoreObjects::Limit* GetLimit(const CoreID& id);
inline bool IsLimit(const CoreID& id) { return GetLimit(id) != nullptr; }

// Whether the id itself stands in the player's backpack of cards or of items.
bool InBackpack(const CoreObjects::Account& account, const CoreID& id);

} // namespace KSLimitDataCenter
