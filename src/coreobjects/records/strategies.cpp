/*
 * Registers the strategy record classes and gathers the numbered fields of a StrategySetting into
 * arrays that callers can loop over.
 */
#include "coreobjects/records/strategies.h"

namespace CoreObjects {

static const RegisterRecords<StrategySetting, StrategyCondition, StrategyPosition> s_Registered;

std::array<StrategySetting::Usage, 6> StrategySetting::Usages() const
{
    // Field group n is at index n - 1. Nothing is filtered, so callers get six entries even if the
    // row fills fewer.
    return {{
        {Type1(), Card1ID(), Position1ID(), Priority1(), Weight1()},
        {Type2(), Card2ID(), Position2ID(), Priority2(), Weight2()},
        {Type3(), Card3ID(), Position3ID(), Priority3(), Weight3()},
        {Type4(), Card4ID(), Position4ID(), Priority4(), Weight4()},
        {Type5(), Card5ID(), Position5ID(), Priority5(), Weight5()},
        {Type6(), Card6ID(), Position6ID(), Priority6(), Weight6()},
    }};
}

std::array<int, 6> StrategySetting::ConditionIDs() const
{
    return {Condition1ID(), Condition2ID(), Condition3ID(), Condition4ID(), Condition5ID(), Condition6ID()};
}

} // namespace CoreObjects
