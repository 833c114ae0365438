/*
 * Draws one card of the hand from values the caller passes in each frame and keeps no game state
 * of its own. Both public methods first go through ShowPicture for the portrait and the passive
 * marker, then set the parts that differ: cost and crystals for an ordinary card, cooldown and
 * charges for a race card.
 */
#include "battle/hud/hand/battle_card_face.h"

#include "app/content/cast.h"
#include "app/tools/number_text.h"
#include "base/format.h"
#include "simulation/battle_tables.h"

REGISTER_COMPONENT(BattleCardFace, "BattleCardFace");

void BattleCardFace::ShowPicture(const DeckCard& card)
{
    // The portrait is looked up only when the card data changes, because this runs every frame.
    if (std::exchange(m_PictureCard, card.Data) != card.Data)
        m_CardImage->Sprite(Cast::Portrait(card.Data->Serial));
    SetActive(m_PassiveObject, card.SpecialAbility != nullptr);
}

void BattleCardFace::Show(const DeckCard& card, float crystals, bool canBeTurned)
{
    ShowPicture(card);
    SetActive(m_CostObject, true);
    SetText(m_CostLabel, card.Cost);
    const int usual = card.Data->Cost;
    m_CostLabel->Tint(card.Cost > usual ? m_RaisedColor : card.Cost < usual ? m_LoweredColor : m_CostColor);
    SetActive(m_TurnObject, canBeTurned && card.SPCard);
    // The mask covers the missing share of the cost: 3 crystals for a cost of 4 give 1 - 0.75 =
    // 0.25. Surplus crystals would go negative, hence the max, and a cost of 0 must skip the
    // division.
    m_CardMask->Amount(card.Cost > 0 ? std::max(0.0f, 1 - crystals / static_cast<float>(card.Cost)) : 0);
}

void BattleCardFace::ShowRaceCard(const DeckCard& card, const WLRaceCard& cooldown)
{
    ShowPicture(card);
    SetActive(m_CostObject, false);
    SetActive(m_Hint, cooldown.IsReady());

    const bool hasCharges = cooldown.MaxReadyCount() > 0;
    SetActive(m_ReadyCountLabel, hasCharges);
    SetText(m_ReadyCountLabel, KSGameTools::AmountText(cooldown.ReadyCount()));

    // Full charges also count as done, whatever the cooldown says, since no further charge is due.
    const bool isDone =
        cooldown.CDAmount() >= cooldown.CD() || (hasCharges && cooldown.ReadyCount() >= cooldown.MaxReadyCount());
    const float left = isDone ? 0 : std::min(1.0f, 1 - (cooldown.CDAmount() / cooldown.CD()).ToFloat());
    const bool hasOneReady = hasCharges && cooldown.ReadyCount() > 0;
    // With a charge in stock the card is playable, so its main mask clears and the wait for the
    // next charge moves to the second one.
    m_CardMask->Amount(hasOneReady ? 0 : left);
    m_CardMask2->Amount(hasOneReady ? left : 0);
}
