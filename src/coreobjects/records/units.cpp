#include "coreobjects/records/units.h"

namespace CoreObjects {

static const RegisterRecords<Unit> s_Registered;

} // namespace CoreObjects
