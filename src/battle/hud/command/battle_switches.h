// The player's switches: auto battle, speed, leaving, and the two help panels.
#pragma once

#include "battle/hud/hud_part.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text/label.h"

class BattleSwitches final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("Auto", &BattleSwitches::m_Auto);
        type.Field("Speed", &BattleSwitches::m_Speed);
        type.Field("SpeedText", &BattleSwitches::m_SpeedText);
        type.Field("Leave", &BattleSwitches::m_Leave);
        type.Field("TurnControls", &BattleSwitches::m_TurnControls);
        type.Field("InfoPanel", &BattleSwitches::m_InfoPanel);
        type.Field("TypePanel", &BattleSwitches::m_TypePanel);
        type.Method("Auto", &BattleSwitches::Auto);
        type.Method("SpeedUp", &BattleSwitches::SpeedUp);
        type.Method("Leave", &BattleSwitches::Leave);
        type.Method("ShowInfoPanel", &BattleSwitches::ShowInfoPanel);
        type.Method("ShowTypePanel", &BattleSwitches::ShowTypePanel);
        type.Method("HidePanels", &BattleSwitches::HidePanels);
    }

    bool CloseOpened() override;

private:
    void Begin() override;
    void Refresh() override;

    void Auto() { Module().BattleAuto(); }
    void SpeedUp() { Module().BattleSpeedUp(); }
    void Leave() { Module().NotifyQuit(); }
    void ShowInfoPanel() { SetActive(m_InfoPanel, true); }
    void ShowTypePanel() { SetActive(m_TypePanel, true); }
    void HidePanels() { CloseOpened(); }

    Ref<Toggle> m_Auto, m_Speed; // lit while on
    Ref<Label> m_SpeedText;
    Ref<SceneObject> m_Leave;
    std::vector<Ref<SceneObject>> m_TurnControls; // of no use unless one of the player's units takes turns
    Ref<SceneObject> m_InfoPanel, m_TypePanel;
};
