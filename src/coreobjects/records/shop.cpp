#include "coreobjects/records/shop.h"

namespace CoreObjects {

REGISTER_RECORDS(ShopConfig, ShopItem);

} // namespace CoreObjects
