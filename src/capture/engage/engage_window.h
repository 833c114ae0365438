// The window over a tapped alien: it compares the alien with the player's weapon, and leads into the encounter.
#pragma once

#include "capture/engage/engage_weapons.h"
#include "map/aliens/map_alien.h"
#include "ui/windows/generic_window.h"

class UIEngageWindow final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("Alien", &UIEngageWindow::m_AlienSide);
        type.Field("Weapon", &UIEngageWindow::m_WeaponSide);
        type.Field("WeaponPanel", &UIEngageWindow::m_WeaponPanel);
        type.Field("Change", &UIEngageWindow::m_ChangeUI);
        type.Field("Distance", &UIEngageWindow::m_Distance);
        type.Method("OnGUIEngage", &UIEngageWindow::OnGUIEngage);
        type.Method("OnGUIChange", &UIEngageWindow::OnGUIChange);
        type.Method("OnGUIBadReport", &UIEngageWindow::OnGUIBadReport);
        type.Method("InitGun", &UIEngageWindow::InitGun);
        type.Method("ShowAdvantageUI", &UIEngageWindow::ShowAdvantageUI);
    }

    static void ShowEngageUI(Ref<MapAlien> target); // Through the lobby's slot.
    void Show(Ref<MapAlien> target);

    // For the tutorial's arrow: the cell of a weapon card in the open list, or null.
    static UIEngageCard* GetWeaponInEngageUI(std::int64_t cardID);

    void OnEnterBackground() override;
    void OnLateUpdate() override;

private:
    bool CloseIfEscaped();
    void InitGun();
    void OnGUIEngage();
    void OnGUIChange();
    void OnGUIBadReport();
    void ShowAdvantageUI();

    Ref<UIEngageSide> m_AlienSide, m_WeaponSide;
    Ref<SceneObject> m_WeaponPanel;
    Ref<UIEngageChange> m_ChangeUI;
    Ref<Label> m_Distance;

    Ref<MapAlien> m_Alien;
    const CoreObjects::Card* m_AlienData = nullptr;
};
