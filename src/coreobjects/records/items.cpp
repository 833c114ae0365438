/*
 * Registers the item records and finds which item a material is crafted into.
 */
#include "coreobjects/records/items.h"

namespace CoreObjects {

REGISTER_RECORDS(Item, Limit, Lure);

std::vector<std::int64_t> Item::Links() const
{
    const CoreID target = CoreID::FromCombined(SynthesisTarget());
    // "Item:12" gives {12}; "Card:1001" gives no links.
    if (target.Category != Category)
        return {};
    return {target.ID};
}

} // namespace CoreObjects
