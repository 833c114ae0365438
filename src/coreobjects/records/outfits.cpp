#include "coreobjects/records/outfits.h"

namespace CoreObjects {

static const RegisterRecords<OutfitItem, OutfitSuit> s_Registered;

} // namespace CoreObjects
