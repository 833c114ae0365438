#include "cards/page/deck_editor.h"

#include "app/tools/number_text.h"
#include "app/tools/unlocks.h"
#include "cards/card_requests.h"
#include "cards/page/card_page.h"
#include "coreobjects/global_string.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/goods/goods_windows.h"
#include "lobby/lobby.h"
#include "ui/scroll_rect_animator.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UICardDeck, "CardDeck");

namespace {

// Owned cards come first.
std::tuple<bool, int, int> SortKey(const HeldCard& card, UICardDeck::SortMethod method)
{
    const CoreObjects::Card& record = card.cardData();
    switch (method) {
    case UICardDeck::SortMethod::Rarity:
        return {!card.obtained(), -record.Rarity(), record.Cost()};
    case UICardDeck::SortMethod::Property:
        return {!card.obtained(), static_cast<int>(record.SubType()), 0};
    default:
        return {!card.obtained(), -card.level(), 0};
    }
}

} // namespace

// Display

int UICardDeck::currentIndexOfDeck() const { return m_DirtyIndex.value_or(DataCenter::Account().Deck()); }

const std::vector<UIDeckSlot*>& UICardDeck::DeckSlots() const
{
    if (m_DeckSlots.empty())
        m_DeckSlots = m_SlotsRoot->GetInChildren<UIDeckSlot>();
    return m_DeckSlots;
}

const CoreObjects::CardDeck* UICardDeck::DeckRecord(int index) const
{
    return index < 0 ? nullptr : ResolveID<CoreObjects::CardDeck>(DataCenter::Account().DeckList()[index]);
}

UICardDeck::DeckCards UICardDeck::CurrentDeck() const
{
    if (const auto dirty = m_DirtyDecks.find(currentIndexOfDeck()); dirty != m_DirtyDecks.end())
        return dirty->second;
    DeckCards cards(DeckSlots().size());
    if (const CoreObjects::CardDeck* const deck = DeckRecord(currentIndexOfDeck())) {
        for (std::size_t i = 0; i < cards.size(); ++i) {
            if (const auto* const entity = ResolveID<CoreObjects::CardEntity>(deck->CardList()[i]))
                cards[i] = entity->Template();
        }
    }
    return cards;
}

void UICardDeck::Arrange(bool animate)
{
    struct Origin
    {
        UICard* Card;
        const UICardSlot* Slot;
        Vec3 Position;
    };
    std::vector<Origin> origins;
    for (const Ref<UICard>& card : UICardPage::Instance->Cards())
        origins.push_back({card.Get(), card->origin(), card->Object().WorldPosition()});

    for (const auto& frame : m_NormalFrames)
        SetActive(frame, !m_Using);
    for (const auto& frame : m_UsingFrames)
        SetActive(frame, bool(m_Using));
    PlaceCards();
    ShowTexts();
    RectTransform::Of(Object())->RebuildNow();
    UICardPage::Instance->LockToTop(bool(m_Using));
    m_FocusSlot->Refresh();

    for (const auto& [card, slot, position] : origins) {
        if (!animate || !slot || slot == card->origin() || !card->Object().ActiveInTree())
            continue;
        card->Object().WorldPosition(position);
        Tween(*card).To("Rect.position", Vec2(0), 0.3f);
    }
}

void UICardDeck::PlaceCards()
{
    std::vector<UICard*> rest;
    for (const Ref<UICard>& card : UICardPage::Instance->Cards())
        rest.push_back(card.Get());

    const DeckCards deck = CurrentDeck();
    const std::vector<UIDeckSlot*>& slots = DeckSlots();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Highlight(m_Using && m_Using->Held().cardData().Type() == slots[i]->CardType);
        if (UICard* const card = UICardPage::Instance->FindCard(deck[i]); std::erase(rest, card) > 0)
            slots[i]->SetCard(*card);
    }
    if (std::erase(rest, m_Using.Get()) > 0)
        m_UseSlot->SetCard(*m_Using);

    std::ranges::stable_sort(rest, {}, [method = sortMethod()](UICard* card) { return SortKey(card->Held(), method); });
    for (UICardCollection* const collection : m_CollectionsRoot->GetInChildren<UICardCollection>(true)) {
        const auto taken = std::stable_partition(rest.begin(), rest.end(), [&](const UICard* card) {
            const HeldCard held = card->Held();
            return collection->CardType != (held.isLimit() ? UICardCollection::Limited : held.cardData().Type());
        });
        collection->Show({taken, rest.end()});
        rest.erase(taken, rest.end());
    }
    for (UICard* const card : rest)
        card->Object().Parent(m_Unplaced.Get());
}

void UICardDeck::ShowTexts()
{
    constexpr int SortTexts[] = {KSGlobalString::CARD_SORT_Rarity, KSGlobalString::CARD_SORT_Cost,
                                 KSGlobalString::CARD_SORT_Property};
    const CoreObjects::Account& account = DataCenter::Account();
    int cost = 0;
    for (const std::int64_t id : CurrentDeck())
        if (const UICard* const card = UICardPage::Instance->FindCard(id))
            cost += card->Held().cardData().Cost();
    const std::string average = KSGameTools::DecimalText(static_cast<double>(cost) / KSGlobalDefine::MAX_DECK_CARDS);
    SetText(m_CostAverageText, Format(WLLocalization::Get(KSGlobalString::CARD_AVERAGE_COST), average));
    SetText(m_BackpackText, Format(WLLocalization::Get(KSGlobalString::CARD_AMOUNT), account.CardBackpack().size()));
    SetText(m_SortText, WLLocalization::Get(SortTexts[static_cast<int>(sortMethod())]));

    const auto toggles = m_DeckToggles->Object().GetInChildren<Toggle>(true);
    for (int i = 0; i < std::ssize(toggles); ++i) {
        toggles[i]->Show(i == currentIndexOfDeck());
        toggles[i]->Interactable(DeckRecord(i) != nullptr);
    }
}

std::vector<UICard*> UICardDeck::Cards() const
{
    std::vector<UICard*> cards = m_SlotsRoot->GetInChildren<UICard>();
    for (const UICardCollection* const collection : m_CollectionsRoot->GetInChildren<UICardCollection>()) {
        if (collection->CardType != UICardCollection::Limited)
            std::ranges::copy(collection->cards(), std::back_inserter(cards));
    }
    return cards;
}

void UICardDeck::SmoothScrollTo(const UICard& card)
{
    Object().GetInParents<ScrollRectAnimator>()->AnimateVerticalTo(*RectTransform::Of(card.Object()),
                                                                   UICardPage::ScrollSeconds, 0.5f, 0.5f);
}

bool UICardDeck::isScrollAnimating() const { return Object().GetInParents<ScrollRectAnimator>()->isAnimating(); }

// Sorting

UICardDeck::SortMethod UICardDeck::sortMethod() const
{
    const std::int64_t stored = StoredSettings::Int(KSGlobalDefine::SAVEKEY_CARD_DECK_SORT, -1);
    return stored >= 0 && stored < static_cast<int>(SortMethod::Max) ? static_cast<SortMethod>(stored)
                                                                     : SortMethod::Cost;
}

void UICardDeck::sortMethod(SortMethod method)
{
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_CARD_DECK_SORT, static_cast<int>(method));
    StoredSettings::Save();
    m_FocusSlot->Discard();
    Arrange(true);
}

void UICardDeck::NextSortMethod()
{
    sortMethod(static_cast<SortMethod>((static_cast<int>(sortMethod()) + 1) % static_cast<int>(SortMethod::Max)));
}

// Editing

void UICardDeck::OnFocus(UICardSlot& slot)
{
    constexpr int WrongSlotText = 1090001;
    if (!DeckRecord(currentIndexOfDeck()))
        return;
    m_FocusSlot->Discard();
    UICard* const card = slot.pluggedCard();
    const auto* const deckSlot = dynamic_cast<UIDeckSlot*>(&slot);
    if (m_Using) {
        if (!deckSlot)
            Discard();
        else if (deckSlot->CardType == m_Using->Held().cardData().Type())
            PutCard(*deckSlot);
        else
            UIMessage::Instance->PopHint(WLLocalization::Get(WrongSlotText), 2);
    } else if (card && (deckSlot || !card->Held().obtained())) {
        ShowCardInfo({.Card = card->ID(), .Toolbar = deckSlot != nullptr});
    } else if (card) {
        m_FocusSlot->Focus(*card);
        OnCardSelected();
    }
}

bool UICardDeck::CanUse(std::int64_t card) const
{
    const UICard* const view = UICardPage::Instance->FindCard(card);
    if (!view || !view->Held().obtained() || !DeckRecord(currentIndexOfDeck()) ||
        std::ranges::count(CurrentDeck(), card) > 0)
        return false;
    return std::ranges::count(DeckSlots(), view->Held().cardData().Type(), &UIDeckSlot::CardType) > 0;
}

void UICardDeck::UseCard(std::int64_t card)
{
    if (m_Using || !CanUse(card))
        return;
    m_FocusSlot->Discard();
    m_Using = UICardPage::Instance->FindCard(card);
    Arrange(true);
}

void UICardDeck::Discard()
{
    m_FocusSlot->Discard();
    if (std::exchange(m_Using, nullptr))
        Arrange(true);
}

void UICardDeck::PutCard(const UIDeckSlot& slot)
{
    DeckCards cards = CurrentDeck();
    cards[static_cast<std::size_t>(std::ranges::find(DeckSlots(), &slot) - DeckSlots().begin())] =
        std::exchange(m_Using, nullptr)->ID();
    m_DirtyDecks[currentIndexOfDeck()] = cards;
    CommitDeck(currentIndexOfDeck());
    Arrange(true);
}

void UICardDeck::SelectDeck(int index)
{
    if (index != currentIndexOfDeck())
        ShowDeck(index);
}

void UICardDeck::ShowDeck(int index)
{
    if (!DeckRecord(index))
        return;
    m_FocusSlot->Discard();
    CommitDeck(index);
    Arrange(true);
    OnDeckIndexChanged();
}

void UICardDeck::CommitDeck(int index)
{
    m_DirtyIndex = index;
    UILobby::Instance->PostWork(CoCommit());
}

// Sends the dirty decks once the slot is free. Changes made meanwhile stay dirty for the next commit.
Routine UICardDeck::CoCommit()
{
    WLNetUpdateDeck update{currentIndexOfDeck(), {}};
    for (const auto& [index, cards] : m_DirtyDecks) {
        if (const CoreObjects::CardDeck* const deck = DeckRecord(index); deck && std::ranges::count(cards, 0) == 0)
            update.DeckList.push_back({index, deck->Race(), cards});
    }
    if (update.DeckList.empty() && !m_DirtyIndex)
        co_return;
    co_await Do_UpdateDeck(update);
    for (const WLNetPlayerDeck& sent : update.DeckList) {
        if (m_DirtyDecks[sent.DeckIndex] == sent.CardList)
            m_DirtyDecks.erase(sent.DeckIndex);
    }
    if (m_DirtyIndex == update.DeckIndex)
        m_DirtyIndex.reset();
    Arrange(true); // The server may have refused it.
}

void UICardDeck::OnGUIShowAdvantageUI() { ShowAdvantageUI(); }

// The lock

void UICardDeck::RefreshUnlockDataBase()
{
    SetActive(m_UnlockDataBase, !KSGameTools::IsUnlockDataBase());
    const int obtained = KSGameTools::NumberOfAlienObtained(DataCenter::Account());
    const int needed = KSGameConfigDataCenter::GConfig().CampaignLock();
    m_UnlockBar->Show(obtained, needed);
    SetActive(m_UnlockBar, obtained < needed);
}

Routine UICardDeck::UnlockDataBase()
{
    const Ref<Animator> panel = m_UnlockDataBase;
    RefreshUnlockDataBase();
    SetActive(m_UnlockBar, true);
    SetActive(panel, true);
    panel->Play("UnlockDataBase");
    co_await Until([panel] { return !panel || !panel->Running() || !panel->Playing(); });
    SetActive(panel, false);
    if (panel)
        Arrange(false); // The collections move up, and the focus panel with them.
}
