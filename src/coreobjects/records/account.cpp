#include "coreobjects/records/account.h"

namespace CoreObjects {

static const RegisterRecords<Account> s_Registered;

} // namespace CoreObjects
