/*
 * Presents a level-up that has already happened. Show compares the card's present level with the
 * one below it, to replay the copies spent and to collect the stats that changed, then hands each
 * stat to a UICardUpgradeAttribute row. Close passes on to the lobby for what may follow.
 */
#include "cards/info/card_upgrade_window.h"

#include "app/content/content_collection.h"
#include "app/content/sprite_manager.h"
#include "app/tools/card_values.h"
#include "base/strings.h"
#include "coreobjects/global_string.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UICardUpgradeAttribute, "CardGain");
REGISTER_COMPONENT(UICardUpgradeWindow, "CardUpgradeWindow");

void UICardUpgradeAttribute::Show(const CardStat& row, int rarity, int level, float gain, std::string_view gainFormat)
{
    const std::string label = WLLocalization::Get(row.descriptionId);
    SetSprite(m_Icon, KSSpriteManager::GetSprite(row.icon));
    // The name is the text before the placeholder: "Health {0}" becomes "Health". Without a brace,
    // find returns npos and substr keeps the whole label.
    SetText(m_NewValueLabel, Strings::Trim(std::string_view(label).substr(0, label.find('{'))));
    SetText(m_NewValue, KSGameTools::StatValueText(row, row.GetValue(rarity, level)));
    UINumberTween::Begin1(m_IncValue.Get(), 0, gain, gainFormat, nullptr)->Play();
}

void UICardUpgradeWindow::Show(const HeldCard& card)
{
    constexpr std::size_t MaxRows = 4;
    UIGenericWindow::Show();
    const CoreObjects::Card& record = card.cardData();
    const int level = card.level();
    m_Card->Assign(record, level, card.IsSPActivated());
    SetText(m_Lv, Format(WLLocalization::Get(KSGlobalString::LEVEL), level));

    // The bar drops to what is left for the next level.
    if (const CoreObjects::CardEvolution* const paid = record.EvolutionFrom(level - 1)) {
        // With 3 copies left and 10 paid, the bar counts from 13 down to 3. The last number is the
        // next level's need, or 0 when there is no further evolution.
        SetActive(m_Card->Bar(), true);
        m_Card->Bar()->Count(card.Copies() + paid->Number(), card.Copies(),
                             card.Evolution() ? card.Evolution()->Number() : 0);
    }

    std::vector<std::pair<CardStat, float>> gains;
    for (const CardStat& row : WLAssets::GetCard(card.ID()).infoList()) {
        float gain = 0;
        // Asks from the level below, because the card is already at the new one.
        row.GetNextDifferenceValue(record.Rarity(), level - 1, gain);
        // Unchanged stats are passed over before the limit applies, so they don't use up one of
        // the four rows.
        if (gain != 0 && gains.size() < MaxRows)
            gains.emplace_back(row, gain);
    }
    const auto rows = ShowChildren<UICardUpgradeAttribute>(*m_AttrsDummy, *m_AttrPrefab, gains.size());
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const auto& [row, gain] = gains[i];
        // A negative gain brings its own minus sign, so only a positive one needs a sign in the
        // format.
        rows[i]->Show(row, record.Rarity(), level, gain, gain > 0 ? "+{0:F0}" : "{0:F0}");
    }

    Object().Get<Animator>()->Play("STATE-INIT");
    AudioManager::PlaySound(m_Sound);
}

void UICardUpgradeWindow::Close()
{
    // Read before the base closes the window, so closing it a second time posts nothing.
    const bool wasShown = isShown();
    UIGenericWindow::Close();
    if (wasShown && UILobby::Instance)
        UILobby::Instance->PostWork(
            LobbyLinks::ShowAccountUpgradeUI(1)); // The experience may have raised the player's own level.
}
