// Which aliens a lure can attract.
#pragma once

#include "coreobjects/records/items.h"

#include <map>
#include <vector>

namespace Lures {

// The rows of its draw table by the rarity of their aliens.
std::map<int, std::vector<CoreID>> RowsByRarity(const CoreObjects::Lure& lure);

// The rows that the guaranteed alien isn't drawn from.
std::vector<CoreID> BelowGuaranteed(const CoreObjects::Lure& lure);

} // namespace Lures
