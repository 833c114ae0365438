#include "app/content/wl_material.h"

#include "coreobjects/records/items.h"
#include "kit/wl_localization.h"

std::string WLMaterial::name() const
{
    const CoreObjects::Item* record = CoreObjects::Item::Resolve(ID);
    return record ? WLLocalization::Get(record->Name().First().ID) : "";
}
