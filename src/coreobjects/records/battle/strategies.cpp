/*
 * Registers the strategy record classes and gathers the action columns of a StrategySetting into
 * one array.
 */
#include "coreobjects/records/battle/strategies.h"

namespace CoreObjects {

REGISTER_RECORDS(StrategySetting, StrategyCondition, StrategyPosition);

std::array<StrategySetting::Usage, 6> StrategySetting::Usages() const
{
    std::array<Usage, 6> usages;
    // Columns count from 1; unused slots keep their place.
    for (int i = 1; i <= 6; ++i)
        usages[i - 1] = {Type(i), CardID(i), PositionID(i), Priority(i), Weight(i)};
    return usages;
}

} // namespace CoreObjects
