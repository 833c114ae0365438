#include "datacenters/cards/limited_goods.h"

#include "datacenters/data_center.h"

#include <algorithm>
#include <map>

namespace KSLimitDataCenter {

using CoreObjects::Limit;

static SheetIndex s_Limits([] {
    std::map<CoreID, Limit*> limits;
    for (Limit* const limit : SheetRows<Limit>())
        limits[CoreID::FromCombined(limit->Target())] = limit;
    limits.erase(CoreID::Empty);
    return limits;
});

Limit* GetLimit(const CoreID& id)
{
    const auto found = s_Limits->find(id);
    return found == s_Limits->end() ? nullptr : found->second;
}

bool InBackpack(const CoreObjects::Account& account, const CoreID& id)
{
    return std::ranges::count(account.CardBackpack(), id) > 0 || std::ranges::count(account.ItemBackpack(), id) > 0;
}

} // namespace KSLimitDataCenter
