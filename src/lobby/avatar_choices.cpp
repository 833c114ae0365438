#include "lobby/avatar_choices.h"

#include "coreobjects/global_enum.h"
#include "coreobjects/records/cards.h"
#include "datacenters/data_center.h"
#include "kit/stored_value.h"

namespace KSSimpleAvatar {

constexpr std::string_view Key = "PLAYERPREFS_SIMPLE_AVATAR_02";

PrefsAvatar Save() { return LoadStoredValue<PrefsAvatar>(Key); }
void Save(const PrefsAvatar& choice) { StoreValue(Key, choice); }

std::vector<std::int64_t> OwnedWeapons()
{
    std::vector<std::int64_t> weapons;
    for (const CoreID& id : DataCenter::Account().CardBackpack()) {
        const auto* const entity = ResolveID<CoreObjects::CardEntity>(id);
        const auto* const card = entity ? CoreObjects::Card::Resolve(entity->Template()) : nullptr;
        if (card && card->Type() == KSGlobalEnum::CARD_TYPE::BUILDING)
            weapons.push_back(id.ID);
    }
    return weapons;
}

void FixWeapon()
{
    const std::vector<std::int64_t> owned = OwnedWeapons();
    PrefsAvatar choice = Save();
    if (std::ranges::count(owned, choice.WeaponEID) == 0) {
        choice.WeaponEID = owned.empty() ? 0 : owned.back();
        Save(choice);
    }
}

} // namespace KSSimpleAvatar
