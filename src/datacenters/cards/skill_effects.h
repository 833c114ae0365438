// The effects of skills. The shipped game doesn't use them.
#pragma once

#include "coreobjects/records/battle/effects.h"

namespace KSEffectDataCenter {

// Null for a missing row, including the -1 that serial lists use for a non-number.
inline const CoreObjects::Effect* GetData(int serial)
{
    return serial < 0 ? nullptr : CoreObjects::Effect::Resolve(serial);
}

} // namespace KSEffectDataCenter
