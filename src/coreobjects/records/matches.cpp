#include "coreobjects/records/matches.h"

namespace CoreObjects {

static const RegisterRecords<GameRecord, League> s_Registered;

} // namespace CoreObjects
