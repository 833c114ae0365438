// The player's choices on this device: the character, and the weapon for captures.
#pragma once

#include <cstdint>
#include <vector>

namespace KSSimpleAvatar {

struct PrefsAvatar
{
    static void Describe(auto& type)
    {
        type.Field("Unit", &PrefsAvatar::Unit);
        type.Field("WeaponEID", &PrefsAvatar::WeaponEID);
    }

    std::int64_t Unit = 200010;
    std::int64_t WeaponEID = 0; // A CardEntity.
};

PrefsAvatar Save();
void Save(const PrefsAvatar& choice);

std::vector<std::int64_t> OwnedWeapons(); // Their CardEntity serials, in the backpack's order.
void FixWeapon();                         // Replaces a weapon that the player doesn't own by the last owned one.

} // namespace KSSimpleAvatar
