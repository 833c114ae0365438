#include "coreobjects/records/chests.h"

namespace CoreObjects {

static const RegisterRecords<ChestActivity, ChestConfig, ChestCycle, ChestEntity, ChestExtendsActivity, FortuneWheel>
    s_Registered;

FortuneWheel::Place FortuneWheel::PlaceAt(int number) const
{
    return {Icon(number), Type(number), Reward(number).First()};
}

} // namespace CoreObjects
