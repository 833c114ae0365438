// Items: their crafting recipes, and how many of them a player holds.
#pragma once

#include "coreobjects/records/items.h"
#include "coreobjects/records/player/account.h"
#include "coreobjects/records/player/player_entities.h"

#include <map>
#include <optional>
#include <vector>

namespace KSItemDataCenter {

struct CItemConfig
{
    CoreObject* Object = nullptr;                      // an item, or a card that is crafted from items
    CoreObjects::Item* SynthesizeFromObject = nullptr; // null: not craftable
};

const CItemConfig* GetConfig(std::int64_t serial);

// The player's stack of an item, or null.
CoreObjects::ItemEntity* GetHoldItem(const CoreObjects::Account& account, std::int64_t item);
int CountHeld(const CoreObjects::Account& account, std::int64_t item);

// Counts a backpack and caches the counts, to report the gains on the next call.
class HoldItemsCounter
{
public:
    // The total. The list gets the serials of the items gained; at the first count there are none.
    int GetHoldItemsNumber(const CoreObjects::Account& account, std::vector<std::int64_t>* gained = nullptr);

private:
    std::optional<std::map<std::int64_t, int>> m_LastItemNumberMap;
};

} // namespace KSItemDataCenter
