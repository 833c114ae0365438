/*
 * Registers seven record classes through a static object, without a call.
 */
#include "coreobjects/records/smalltables.h"

namespace CoreObjects {

static const RegisterRecords<ActionPoint, GameTip, GmConfig, GuideSchedule, RegexFilter, Resources, String>
    s_Registered;

} // namespace CoreObjects
