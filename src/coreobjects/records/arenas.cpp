/*
 * Registers ArenaConfig as a record class; its fields and lookup are in the header.
 */
#include "coreobjects/records/arenas.h"

namespace CoreObjects {

REGISTER_RECORDS(ArenaConfig);

} // namespace CoreObjects
