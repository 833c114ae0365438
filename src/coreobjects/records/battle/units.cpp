/*
 * Registers the unit record class, whose accessors are all in the header.
 */
#include "coreobjects/records/battle/units.h"

namespace CoreObjects {

REGISTER_RECORDS(Unit);

} // namespace CoreObjects
