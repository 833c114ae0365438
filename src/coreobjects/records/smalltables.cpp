#include "coreobjects/records/smalltables.h"

namespace CoreObjects {

static const RegisterRecords<GameTip, GmConfig, GuideSchedule, RegexFilter, Resources, String> s_Registered;

} // namespace CoreObjects
