#include "app/content/material_presentation.h"

#include "coreobjects/records/items.h"
#include "kit/localization.h"

std::string WLMaterial::name() const
{
    const CoreObjects::Item* record = CoreObjects::Item::Resolve(ID);
    return record ? WLLocalization::Get(record->Name().First().ID) : "";
}
