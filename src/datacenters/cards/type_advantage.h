// The subtypes beat each other in a ring: each has the advantage over the next, the last over the first.
#pragma once

#include "coreobjects/global_enum.h"
#include "coreobjects/records/battle/units.h"

namespace KSGameTools {

constexpr KSGlobalEnum::ETypeAdvantageResult GetTypeAdvantage(CoreObjects::ESubType a, CoreObjects::ESubType b)
{
    using enum KSGlobalEnum::ETypeAdvantageResult;
    constexpr auto ring = static_cast<unsigned>(CoreObjects::ESubType::Spitter) + 1;
    const auto first = static_cast<unsigned>(a);
    const auto second = static_cast<unsigned>(b);
    if (first >= ring || second >= ring)
        return None;
    return (first + 1) % ring == second ? Advantage : (second + 1) % ring == first ? Disadvantage : None;
}

} // namespace KSGameTools
