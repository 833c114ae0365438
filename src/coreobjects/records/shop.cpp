#include "coreobjects/records/shop.h"

namespace CoreObjects {

static const RegisterRecords<ShopConfig, ShopItem> s_Registered;

} // namespace CoreObjects
