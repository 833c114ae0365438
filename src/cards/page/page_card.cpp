#include "cards/page/page_card.h"

#include "cards/page/card_slots.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "kit/localization.h"
#include "lobby/goods/new_items.h"

REGISTER_COMPONENT(UICard, "CollectedCard");

void UICard::Assign(std::int64_t card)
{
    m_ID = card;
    Refresh();
}

void UICard::Refresh()
{
    const HeldCard card = Held();
    const bool owned = card.obtained();
    m_Visual->Assign(card);
    m_Visual->chroma(owned);

    int obtainText = 0;
    if (!owned) {
        const bool isReleased = card.cardData().IsReleased(DataCenter::Outside.UtcSeconds());
        obtainText = isReleased ? KSGlobalString::CARD_NOT_OBTAINED : KSGlobalString::CARD_AVAILABLE_SOON;
    }
    SetActive(m_MaxMark, owned && !card.isLimit() && !card.Evolution());
    SetText(m_ObtainInfoText, WLLocalization::Get(obtainText));
    SetActive(m_AffordableMark, card.CanEvolute() && DataCenter::Account().Gold() >= card.Evolution()->Gold());
    SetActive(m_NewImage, IsNew());
    SetActive(m_AbilityReadyMark, card.CanEvoCard());
    SetActive(m_VFX, owned && card.isLimit());
}

bool UICard::IsNew() const
{
    const CoreObjects::CardEntity* const entity = Held().entityData();
    return entity && KSNewType::IsNewItemFlags(entity->ID());
}

UICardSlot* UICard::origin() const { return Object().GetInParents<UICardSlot>(); }
