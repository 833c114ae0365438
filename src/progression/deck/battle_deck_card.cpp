#include "progression/deck/battle_deck_card.h"

#include "datacenters/data_center.h"

REGISTER_COMPONENT(UIPVEDeckCard, "PVEDeckCard");

void UIPVEDeckCard::Assign(const CoreObjects::ScriptedCard& card, bool canLevelUp)
{
    if (const auto* const record = CoreObjects::Card::Resolve(card.Card))
        m_Visual->Assign(*record, card.Level, card.SpecialAbility);
    else
        m_Visual->Assign(card.Card, card.Level);
    SetActive(m_Indicator, canLevelUp);
}

void UIPVEDeckCard::ShowRow(SceneObject& row, const std::vector<CoreObjects::ScriptedCard>& cards, bool areOwn)
{
    const std::vector<UIPVEDeckCard*> cells = row.GetInChildren<UIPVEDeckCard>(true);
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->Object().Active(i < cards.size());
        if (i >= cards.size())
            continue;
        const HeldCard held(DataCenter::Account(), cards[i].Card);
        cells[i]->Assign(cards[i], areOwn && held && held.CanEvolute());
    }
}

void UIPVEDeckCard::ShowRow(SceneObject& row, const CoreObjects::CardDeck& deck, bool isOwn)
{
    std::vector<CoreObjects::ScriptedCard> cards;
    for (const auto* const card : ResolveAll<CoreObjects::CardEntity>(deck.CardList()))
        cards.push_back({card->Template(), card->Lv(), card->IsSPActivated()});
    ShowRow(row, cards, isOwn);
}
