#include "battle/hud/command/battle_switches.h"

#include "base/format.h"

REGISTER_COMPONENT(BattleSwitches, "BattleSwitches");

void BattleSwitches::Begin()
{
    SetActive(m_Speed, Module().Rules().CanSpeedUp);
    SetActive(m_Leave, Module().Rules().Leaving != BattleKindRules::LeaveMode::Refused);
    const bool hasTurns =
        std::ranges::any_of(Battle().Cards.GetPlayerCards(MainID()).DeckCards,
                            [](const DeckCard& card) { return card.Data->Unit && card.Data->Unit->TakesTurns(); });
    for (const Ref<SceneObject>& control : m_TurnControls)
        SetActive(control, hasTurns);
}

void BattleSwitches::Refresh()
{
    m_Auto->Show(Module().IsAuto());
    m_Speed->Show(Module().SpeedStep() != 0);
    SetText(m_SpeedText, Format("×{0}", Module().TimeScale()));
}

bool BattleSwitches::CloseOpened()
{
    const bool isOpen = m_InfoPanel->Active() || m_TypePanel->Active();
    SetActive(m_InfoPanel, false);
    SetActive(m_TypePanel, false);
    return isOpen;
}
