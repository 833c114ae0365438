#include "cards/page/card_slots.h"

#include "cards/page/card_page.h"
#include "kit/localization.h"
#include "ui/widgets/child_list.h"
#include "ui/widgets/transform_restorable.h"

REGISTER_COMPONENT(UICardSlot, "CollectionSlot");
REGISTER_COMPONENT(UIDeckSlot, "DeckSlot");
REGISTER_COMPONENT(UICardCollection, "CardCollection");

UICard* UICardSlot::pluggedCard() const
{
    const SceneObject& content = m_ContentRect->Object();
    return content.ChildCount() > 0 ? content.Child(0).Get<UICard>() : nullptr;
}

void UICardSlot::SetCard(UICard& card)
{
    // One that the guide has lifted comes back by itself.
    if (card.origin() != this && !card.Object().Get<TransformRestorable>())
        card.Object().Parent(&m_ContentRect->Object());
}

void UICardSlot::Tap()
{
    if (!UICardPage::Instance->Brief().isShown()) // The end of a long press isn't a tap.
        UICardPage::Instance->Deck().OnFocus(*this);
}

void UICardSlot::PointerDown(PointerEvent& event)
{
    if (const UICard* const card = pluggedCard(); card && card->Held().obtained())
        UICardPage::Instance->Brief().Assign(card->Held().cardData(), card->Held().level(), *m_ContentRect,
                                             event.Pointer);
}

void UICardSlot::PointerUp(PointerEvent&) { UICardPage::Instance->Brief().Hide(); }

void UIDeckSlot::Highlight(bool highlighted)
{
    if (std::exchange(m_Highlighted, highlighted) != highlighted)
        Object().Get<Animator>()->Play(highlighted ? "Highlighted" : "Normal");
}

void UICardCollection::Show(const std::vector<UICard*>& cards)
{
    constexpr int CountText = 1000332;
    Object().Active(m_ShownEmpty || !cards.empty());
    SetText(m_CountText, Format(WLLocalization::Get(CountText), cards.size()));
    const auto slots = ShowChildren<UICardSlot>(*m_CardsRoot, *m_SlotPrefab, cards.size());
    for (std::size_t i = 0; i < cards.size(); ++i)
        slots[i]->SetCard(*cards[i]);
}

std::vector<UICard*> UICardCollection::cards() const { return m_CardsRoot->GetInChildren<UICard>(); }
