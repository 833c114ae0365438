#include "coreobjects/records/player/account.h"

namespace CoreObjects {

REGISTER_RECORDS(Account);

} // namespace CoreObjects
