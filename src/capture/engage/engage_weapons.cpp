#include "capture/engage/engage_weapons.h"

#include "lobby/avatar_choices.h"

REGISTER_COMPONENT(UIEngageChange, "EngageChange");

void UIEngageChange::Assign(const CoreObjects::Card& alien)
{
    m_AlienData = &alien;
    std::vector<std::int64_t> weapons = KSSimpleAvatar::OwnedWeapons();
    std::ranges::stable_sort(weapons, {}, [](std::int64_t entity) {
        return CoreObjects::Card::Resolve(CoreObjects::CardEntity::Resolve(entity)->Template())->SubType();
    });
    m_List->Fill<UIEngageCard>(std::move(weapons), [this](UIEngageCard& cell, std::int64_t entity) {
        cell.Assign(entity, *m_AlienData, entity == m_WeaponEID);
        Event<>& onClick = cell.Object().Get<Button>()->OnClick;
        onClick.Remove(*this);
        onClick.Add(*this, [this, &cell] { UpdateWeapon(cell.EID()); });
    });
    m_List->ScrollTo(0);
    UpdateWeapon(KSSimpleAvatar::Save().WeaponEID);
}

void UIEngageChange::UpdateWeapon(std::int64_t weaponEID)
{
    m_WeaponEID = weaponEID;
    m_Weapon->InitGun(weaponEID, *m_AlienData);
    m_List->Refresh();
}

void UIEngageChange::OnGUIOK()
{
    KSSimpleAvatar::PrefsAvatar choice = KSSimpleAvatar::Save();
    choice.WeaponEID = m_WeaponEID;
    KSSimpleAvatar::Save(choice);
}

UIEngageCard* UIEngageChange::GetWeapon(std::int64_t cardID) const
{
    for (UIEngageCard* cell : m_List->Object().GetInChildren<UIEngageCard>())
        if (cell->CardID() == cardID)
            return cell;
    return nullptr;
}
