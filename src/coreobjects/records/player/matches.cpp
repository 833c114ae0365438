#include "coreobjects/records/player/matches.h"

namespace CoreObjects {

REGISTER_RECORDS(GameRecord, League);

} // namespace CoreObjects
