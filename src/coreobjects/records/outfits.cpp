#include "coreobjects/records/outfits.h"

namespace CoreObjects {

REGISTER_RECORDS(OutfitItem, OutfitSuit);

} // namespace CoreObjects
