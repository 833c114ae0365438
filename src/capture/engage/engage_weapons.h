// The engage window's list of the player's weapons, by subtype, for picking the one for captures.
#pragma once

#include "capture/engage/engage_side.h"
#include "engine/ui/controls/list_view.h"

class UIEngageChange final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Weapon", &UIEngageChange::m_Weapon);
        type.Field("List", &UIEngageChange::m_List);
        type.Method("OnGUIOK", &UIEngageChange::OnGUIOK);
    }

    void Assign(const CoreObjects::Card& alien);        // With the stored weapon selected.
    UIEngageCard* GetWeapon(std::int64_t cardID) const; // Null unless its cell is in view.

private:
    void UpdateWeapon(std::int64_t weaponEID);
    void OnGUIOK(); // Stores the selection.

    Ref<UIEngageSide> m_Weapon;
    Ref<ListView> m_List;
    const CoreObjects::Card* m_AlienData = nullptr;
    std::int64_t m_WeaponEID = 0;
};
