// The deck editor: the selected deck's four slots, and the collections with all other cards. The player taps a card,
// chooses Use, and taps the deck slot that is to take it; every change is committed immediately.
//
// Each view's slot is derived from the records and the changes that the server hasn't confirmed yet: see Arrange().
#pragma once

#include "cards/page/card_slots.h"
#include "cards/page/deck_races.h"
#include "cards/page/focus_card_panel.h"
#include "engine/ui/controls/toggle.h"

#include <map>

class UICardDeck final : public Component
{
public:
    enum class SortMethod
    {
        Rarity,
        Cost, // By level, in spite of its name.
        Property,
        Max
    };

    static constexpr int LockedText = 1701007;

    static void Describe(auto& type)
    {
        type.Field("Slots", &UICardDeck::m_SlotsRoot);
        type.Field("UseSlot", &UICardDeck::m_UseSlot);
        type.Field("Collections", &UICardDeck::m_CollectionsRoot);
        type.Field("Unplaced", &UICardDeck::m_Unplaced);
        type.Field("DeckToggles", &UICardDeck::m_DeckToggles);
        type.Field("Races", &UICardDeck::m_Races);
        type.Field("Focus", &UICardDeck::m_FocusSlot);
        type.Field("NormalFrames", &UICardDeck::m_NormalFrames);
        type.Field("UsingFrames", &UICardDeck::m_UsingFrames);
        type.Field("SortText", &UICardDeck::m_SortText);
        type.Field("CardCount", &UICardDeck::m_BackpackText);
        type.Field("AverageCost", &UICardDeck::m_CostAverageText);
        type.Field("Unlock", &UICardDeck::m_UnlockDataBase);
        type.Field("UnlockBar", &UICardDeck::m_UnlockBar);
        type.Method("SelectDeck", &UICardDeck::SelectDeck);
        type.Method("SelectRace", &UICardDeck::SelectRace);
        type.Method("NextSort", &UICardDeck::NextSortMethod);
        type.Method("Discard", &UICardDeck::Discard);
        type.Method("ShowAdvantages", &UICardDeck::OnGUIShowAdvantageUI);
    }

    // Puts every view into its slot. With `animate` they tween there.
    void Arrange(bool animate);

    int currentIndexOfDeck() const;
    UIDeckRaces& Races() const { return *m_Races; }
    std::vector<UICard*> Cards() const; // The deck's cards, then those of all collections except the limited one.
    void SmoothScrollTo(const UICard& card);
    bool isScrollAnimating() const;

    void OnFocus(UICardSlot& slot);
    bool CanUse(std::int64_t card) const; // It is owned, not in the deck, and fits one of its slots.
    void UseCard(std::int64_t card);
    bool IsUsing() const { return bool(m_Using); } // The player is to choose the slot for a card.
    void Discard();                                // Clears the focus, and the card that is being used.

    SortMethod sortMethod() const;
    void sortMethod(SortMethod method);

    // The panel shown above the collections until enough aliens are captured.
    void RefreshUnlockDataBase();
    Routine UnlockDataBase();

    Event<> OnDeckIndexChanged, OnCardSelected;

private:
    using DeckCards = std::vector<std::int64_t>; // A card for each slot; 0: it is empty.

    const std::vector<UIDeckSlot*>& DeckSlots() const; // In the order of the deck's cards.
    const CoreObjects::CardDeck* DeckRecord(int index) const;
    DeckCards CurrentDeck() const;
    void PlaceCards();
    void ShowTexts();
    void SelectDeck(int index);
    void SelectRace() { ShowDeck(currentIndexOfDeck()); }
    void ShowDeck(int index);
    void NextSortMethod();
    void OnGUIShowAdvantageUI();
    void PutCard(const UIDeckSlot& slot);
    void CommitDeck(int index);
    Routine CoCommit();

    Ref<SceneObject> m_SlotsRoot, m_CollectionsRoot;
    mutable std::vector<UIDeckSlot*> m_DeckSlots; // Found once: a guide may lift one out of its place.
    Ref<SceneObject> m_Unplaced;                  // Inactive; holds the views that no collection takes.
    Ref<UICardSlot> m_UseSlot;
    Ref<ToggleGroup> m_DeckToggles;
    Ref<UIDeckRaces> m_Races;
    Ref<UIFocusCardPanel> m_FocusSlot;
    std::vector<Ref<SceneObject>> m_NormalFrames, m_UsingFrames;
    Ref<Label> m_SortText, m_BackpackText, m_CostAverageText;
    Ref<Animator> m_UnlockDataBase;
    Ref<UIHeldBar> m_UnlockBar;

    Ref<UICard> m_Using; // The card waiting for the player to pick its slot.

    // Not confirmed by the server yet. A deck with an empty slot stays here until it is complete.
    std::map<int, DeckCards> m_DirtyDecks;
    std::optional<int> m_DirtyIndex;
};
