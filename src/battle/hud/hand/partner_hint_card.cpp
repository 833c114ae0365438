#include "battle/hud/hand/partner_hint_card.h"

#include "battle/scene/view_space.h"

REGISTER_COMPONENT(PartnerHintCard, "PartnerHintCard");

void PartnerHintCard::OnEvent(const BattleEvent& event)
{
    using enum BattleEvent::Kind;
    if (!Module().Rules().IsPlayed || !IsOurs(event.Player) || event.Player == MainID())
        return;
    if (event.Type == HideDeployHint || event.Type == CardPlayed)
        SetActive(m_Mark, false);
    if (event.Type != ShowDeployHint)
        return;
    if (const DeckCard* const card = Battle().Cards.GetPlayerCards(event.Player).GetCardWithIndex(event.Value)) {
        SetActive(m_Mark, true);
        m_Mark->StayAt(ToVec3(event.Position));
        m_Face->Show(*card, static_cast<float>(Battle().Cost.CurrCost(event.Player)), false);
    }
}
