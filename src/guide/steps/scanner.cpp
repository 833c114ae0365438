// The player's first scanner.
#include "coreobjects/links.h"
#include "coreobjects/records/player/player_entities.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "guide/machine/guide_function.h"
#include "kit/guide_flags.h"
#include "kit/saved_keys.h"

namespace Guides {

namespace {

const CoreObjects::LureEntity* OwnScanner()
{
    for (const auto* const owned : ResolveAll<CoreObjects::LureEntity>(DataCenter::Account().LureBackpack()))
        if (owned->Count() > 0)
            return owned;
    return nullptr;
}

GUIDE_TRIGGER(GuideTriggerScannerInBag, (), [] { return OwnScanner() != nullptr; });

// The shop has stored where the backpack shows the one it sold, but only on the device on which it was bought.
GUIDE_STATEMENT(GuideStatementFindScanner, (), [] {
    const std::string key = GuideFlags::SettingOf(KSGlobalDefine::SAVEKEY_FIRST_LURE_BUY_BACKPACK_PATH);
    if (const auto* const scanner = OwnScanner(); scanner && !StoredSettings::Has(key))
        StoredSettings::SetText(key, Format("LURE_BACKPACK_UI/List/{0}", scanner->Template()));
});

} // namespace

} // namespace Guides
