/*
 * Collects the cards, materials and chips that a chest of an arena can hold, by walking the arena
 * tables and keeping what matches the rarity. Cards() is the base: ObtainableCards() filters its
 * result and Chips() maps it to items. Both use the resolved cards without a null test, because
 * Cards() drops ids that have no row.
 */
#include "datacenters/chests/chest_pools.h"

#include "coreobjects/records/items.h"
#include "datacenters/arenas.h"
#include "datacenters/cards/limited_goods.h"
#include "datacenters/data_center.h"
#include "datacenters/items.h"

#include <algorithm>

namespace ChestPools {

using CoreObjects::Card;
using CoreObjects::Item;

// Keeps the first position of an id that several arenas list. A repeated entry would get a double
// share in an even draw.
static void AddOnce(std::vector<CoreID>& pool, const CoreID& id)
{
    if (std::ranges::find(pool, id) == pool.end())
        pool.push_back(id);
}

std::vector<CoreID> Cards(int arena, int rarity, std::optional<int> race)
{
    std::vector<CoreID> pool;
    for (const auto& unlocked : KSArenaConfigDataCenter::GetAllCardsFull()) {
        if (unlocked.Rarity != rarity || unlocked.Arena->Arena() > arena)
            continue;
        if (const Card* const card = ResolveID<Card>(unlocked.Card); card && (!race || card->Race() == *race))
            AddOnce(pool, unlocked.Card);
    }
    return pool;
}

std::vector<CoreID> ObtainableCards(int arena, int rarity, std::int64_t now, std::optional<int> race)
{
    std::vector<CoreID> pool = Cards(arena, rarity, race);
    std::erase_if(pool, [now](const CoreID& id) {
        return !ResolveID<Card>(id)->IsReleased(now) || KSLimitDataCenter::IsLimit(id);
    });
    return pool;
}

std::vector<CoreID> Materials(int arena, int rarity, std::optional<int> type)
{
    std::vector<CoreID> pool;
    for (const CoreObjects::ArenaConfig* const config : KSArenaConfigDataCenter::Arenas()) {
        if (config->Arena() > arena || rarity < 1)
            continue;
        // Rarities from 3 up all use the large materials, so 3 and 4 give the same pool.
        const CoreIDs found = rarity == 1 ? config->Small() : rarity == 2 ? config->Medium() : config->Large();
        for (const Item* const item : ResolveAll<Item>(found)) {
            if (!type || item->Type() == *type)
                AddOnce(pool, item->ID());
        }
    }
    return pool;
}

std::vector<CoreID> Chips(int arena, int rarity)
{
    std::vector<CoreID> pool;
    for (const CoreID& card : Cards(arena, rarity)) {
        // The card's own list comes first, and only its first chip is used. Otherwise the item
        // with the card's serial tells what it is made from; a card with neither adds nothing.
        if (const CoreIDs named = ResolveID<Card>(card)->CardChipID(); !named.empty())
            AddOnce(pool, named.First());
        else if (const auto* const made = KSItemDataCenter::GetConfig(card.ID); made && made->SynthesizeFromObject)
            AddOnce(pool, made->SynthesizeFromObject->ID());
    }
    return pool;
}

} // namespace ChestPools
