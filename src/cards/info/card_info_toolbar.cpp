#include "cards/info/card_info_toolbar.h"

#include "app/analytics/attribution.h"
#include "app/tools/unlocks.h"
#include "cards/card_requests.h"
#include "cards/page/card_page.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"

REGISTER_COMPONENT(UICardInfoUpgradeFrame, "CardToolbar");

void UICardInfoUpgradeFrame::ResetContentRAW(const CoreObjects::Card& card)
{
    m_Card = card.SerialNumber();
    m_IsRAW = true;
    SetActive(m_UpgradeButton, false);
    SetActive(m_ExersiseButton, false);
    SetInteractable(m_UseButton, KSGameTools::IsUnlockDataBase());
    SetActive(m_UnlockUse, !KSGameTools::IsUnlockDataBase());
}

void UICardInfoUpgradeFrame::ResetContent(const HeldCard& card)
{
    m_Card = card.ID();
    m_IsRAW = false;
    SetActive(m_ExersiseButton, false);
    SetActive(m_UpgradeButton, card.Evolution() != nullptr);
    if (card.Evolution()) {
        m_UpgradeButton->Show({Currency::Gold, card.Evolution()->Gold()});
        m_UpgradeButton->Interactable(card.CanEvolute());
    }
    const bool isUnlocked = KSGameTools::IsUnlockDataBase();
    SetInteractable(m_UseButton, isUnlocked && UICardPage::Instance && UICardPage::Instance->Deck().CanUse(m_Card));
    SetActive(m_UnlockUse, !isUnlocked);
}

void UICardInfoUpgradeFrame::OnGUIClickUpgrade() { LevelUpCard(m_Card); }

void UICardInfoUpgradeFrame::OnClick_UseButton()
{
    if (m_IsRAW) {
        Object().GetInParents<UIGenericWindow>()->Close();
        UIDeckRaces& races = UICardPage::Instance->Deck().Races();
        if (m_Card != races.selectedRaceAssetID())
            KSAppsFlyer::Log("Select Race");
        races.selectedRaceAssetID(m_Card);
        return;
    }
    UIWindowManager::PopAllWindows();
    UILobby::Instance->GotoPage(*UICardPage::Instance);
    UICardPage::Instance->Deck().UseCard(m_Card);
}

void UICardInfoUpgradeFrame::OnClick_Exersise()
{
    if (!m_IsRAW)
        return;
    const auto race = static_cast<std::size_t>(UICardPage::Instance->Deck().Races().ResolveRace(m_Card));
    if (race >= m_ExerciseTrainings.size())
        return;
    LobbyLinks::Exersise(m_ExerciseTrainings[race]);
    Object().GetInParents<UIGenericWindow>()->Close();
}
