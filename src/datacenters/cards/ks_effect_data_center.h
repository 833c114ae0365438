// The effects of skills.
#pragma once

#include "coreobjects/records/battle/effects.h"

namespace KSEffectDataCenter {

// None for what is no row of the table, also for the -1 by which lists of serials tell that a part is no number.
inline const CoreObjects::Effect* GetData(int serial)
{
    return serial < 0 ? nullptr : CoreObjects::Effect::Resolve(serial);
}

} // namespace KSEffectDataCenter
