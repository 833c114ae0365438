#include "coreobjects/records/arenas.h"

namespace CoreObjects {

static const RegisterRecords<ArenaConfig> s_Registered;

} // namespace CoreObjects
