/*
 * Registers the record class Unit through the shared macro.
 */
#include "coreobjects/records/units.h"

namespace CoreObjects {

REGISTER_RECORDS(Unit);

} // namespace CoreObjects
