#include "coreobjects/records/chests.h"

#include "base/format.h"

namespace CoreObjects {

static const RegisterRecords<ChestActivity, ChestConfig, ChestCycle, ChestEntity, ChestExtendsActivity, FortuneWheel>
    s_Registered;

FortuneWheel::Place FortuneWheel::PlaceAt(int number) const
{
    return {getAttribute(Format("Icon{0}", number)).ToString(), getAttribute(Format("Type{0}", number)).ToInt32(),
            getAttribute(Format("Reward{0}", number)).ToCoreIDs().First()};
}

} // namespace CoreObjects
