/*
 * Registers the record classes of the small tables through one macro.
 */
#include "coreobjects/records/small_tables.h"

namespace CoreObjects {

REGISTER_RECORDS(ActionPoint, GameTip, GmConfig, GuideSchedule, RegexFilter, Resources, String);

} // namespace CoreObjects
