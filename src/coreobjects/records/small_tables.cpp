#include "coreobjects/records/small_tables.h"

namespace CoreObjects {

static const RegisterRecords<ActionPoint, GameTip, GmConfig, GuideSchedule, RegexFilter, Resources, String>
    s_Registered;

} // namespace CoreObjects
