/*
 * Registers Account as a record class; the class itself is declared in the header.
 */
#include "coreobjects/records/account.h"

namespace CoreObjects {

REGISTER_RECORDS(Account);

} // namespace CoreObjects
