#include "datacenters/items.h"

#include "base/format.h"
#include "base/log.h"
#include "datacenters/data_center.h"

#include <algorithm>

namespace KSItemDataCenter {

using CoreObjects::Item;
using CoreObjects::ItemEntity;

static SheetIndex s_Configs([] {
    std::map<std::int64_t, CItemConfig> configs;
    for (Item* const item : SheetRows<Item>())
        configs[item->SerialNumber()].Object = item;
    for (Item* const item : SheetRows<Item>()) {
        if (CoreObject* const target = ResolveID(CoreID::FromCombined(item->SynthesisTarget())))
            configs.try_emplace(target->SerialNumber(), CItemConfig{target}).first->second.SynthesizeFromObject = item;
    }
    return configs;
});

static std::vector<ItemEntity*> HeldItems(const CoreObjects::Account& account)
{
    std::vector<ItemEntity*> held;
    for (const CoreID& id : account.ItemBackpack()) {
        if (ItemEntity* const stack = ItemEntity::Resolve(id.ID))
            held.push_back(stack);
        else
            Log::Error(Format("{0} not exists in database", id.CombinedID()));
    }
    return held;
}

const CItemConfig* GetConfig(std::int64_t serial)
{
    const auto found = s_Configs->find(serial);
    return found == s_Configs->end() ? nullptr : &found->second;
}

ItemEntity* GetHoldItem(const CoreObjects::Account& account, std::int64_t item)
{
    for (ItemEntity* const stack : HeldItems(account)) {
        if (stack->Template() == item)
            return stack;
    }
    return nullptr;
}

int CountHeld(const CoreObjects::Account& account, std::int64_t item)
{
    const ItemEntity* const stack = GetHoldItem(account, item);
    return stack ? stack->Count() : 0;
}

int HoldItemsCounter::GetHoldItemsNumber(const CoreObjects::Account& account, std::vector<std::int64_t>* gained)
{
    int total = 0;
    std::map<std::int64_t, int> counts;
    std::vector<std::int64_t> items; // in the order of the backpack
    for (const ItemEntity* const stack : HeldItems(account)) {
        if (!counts.contains(stack->Template()))
            items.push_back(stack->Template());
        counts[stack->Template()] += stack->Count();
        total += stack->Count();
    }
    if (gained) {
        std::erase_if(items, [&](std::int64_t item) {
            return !m_LastItemNumberMap || counts[item] <= (*m_LastItemNumberMap)[item];
        });
        *gained = std::move(items);
    }
    m_LastItemNumberMap = std::move(counts);
    return total;
}

} // namespace KSItemDataCenter
