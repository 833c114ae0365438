#include "cards/page/card_page.h"

#include "app/badges/badge_check.h"
#include "app/badges/badge_counts.h"
#include "app/web/deep_link.h"
#include "datacenters/arenas.h"
#include "datacenters/data_center.h"
#include "kit/link.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/goods/new_items.h"
#include "lobby/lobby.h"
#include "ui/scroll_rect_animator.h"
#include "ui/widgets/transform_restorable.h"

#include <set>

REGISTER_COMPONENT(UICardPage, "CardPage");

namespace {

// Without duplicates.
std::set<std::int64_t> ListedCards()
{
    std::set<std::int64_t> cards;
    for (const auto& entry : KSArenaConfigDataCenter::GetAllCardsFull())
        cards.insert(entry.Card.ID);
    for (const CoreObjects::Card* const card : SheetRows<CoreObjects::Card>()) {
        if (card->ShowInBackpack() != 0 || OwnCard(card->SerialNumber()).isLimit())
            cards.insert(card->SerialNumber());
    }
    std::erase_if(cards, [](std::int64_t card) { return !OwnCard(card); });
    return cards;
}

bool PageHasNewCard()
{
    return UICardPage::Instance &&
           std::ranges::any_of(UICardPage::Instance->Cards(), [](const auto& card) { return card->IsNew(); });
}
FILL_LINK(BadgeCheck::HasNewCard, PageHasNewCard);

} // namespace

void UICardPage::OnCreate()
{
    Instance = *this;
    WLDeepLink::AddPage("page-card", *this, [this] { UILobby::Instance->GotoPage(*this); });
}

void UICardPage::OnLateUpdate()
{
    // The guide has lifted the card that it points at. Put back among the others, it couldn't be tapped.
    const auto isLifted = [](const Ref<UICard>& card) { return card->Object().Get<TransformRestorable>(); };
    // Before the tracker has started, every card would be marked as new.
    if (KSNewType::IsStarted() && std::ranges::none_of(m_Cards, isLifted) && m_Records.Changed())
        Refresh();
}

void UICardPage::Refresh()
{
    std::vector<Ref<UICard>> cards;
    for (const std::int64_t id : ListedCards()) {
        UICard* card = FindCard(id);
        if (!card) {
            card = Instantiate(*m_CardPrefab, m_CardsRoot.Get()).Get<UICard>();
            card->Object().Name(Format("Card_{0}", id));
        }
        card->Assign(id);
        cards.push_back(card);
    }
    m_Cards = std::move(cards);
    m_CardDeck->Arrange(false);
    WLNotification::Refresh(WLNotification::NewCard | WLNotification::LeveUpCard);
}

UICard* UICardPage::FindCard(std::int64_t card) const
{
    const auto found = std::ranges::lower_bound(m_Cards, card, {}, [](const Ref<UICard>& view) { return view->ID(); });
    return found != m_Cards.end() && (*found)->ID() == card ? found->Get() : nullptr;
}

UICard* UICardPage::FindCardWithEntityID(std::int64_t entity) const
{
    const auto* const record = CoreObjects::CardEntity::Resolve(entity);
    return record ? FindCard(record->Template()) : nullptr;
}

void UICardPage::LockToTop(bool on)
{
    if (on) {
        m_ScrollView->Object().Get<ScrollRectAnimator>()->Stop();
        m_ScrollView->Stop();
        m_ScrollView->Position({0, 1});
    }
    m_ScrollView->Enabled(!on);
}

void UICardPage::Drag2Stall(const RectTransform& target)
{
    m_ScrollView->Object().Get<ScrollRectAnimator>()->AnimateVerticalTo(target, ScrollSeconds);
}

void UICardPage::ShowItems() { ShowItemBackpackWindow(); }
