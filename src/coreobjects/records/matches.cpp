#include "coreobjects/records/matches.h"

namespace CoreObjects {

REGISTER_RECORDS(GameRecord, League);

} // namespace CoreObjects
