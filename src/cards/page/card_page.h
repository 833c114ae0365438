// The lobby's page with every card that the player can see, owned or not. It owns one view for each and refreshes when
// the records change; the deck editor arranges the views.
#pragma once

#include "cards/page/deck_editor.h"
#include "engine/ui/controls/scroll_view.h"
#include "lobby/goods/card_brief.h"
#include "ui/paged_rect.h"

class UICardPage final : public Component, public IPagedHandler
{
public:
    static void Describe(auto& type)
    {
        type.Field("Deck", &UICardPage::m_CardDeck);
        type.Field("Brief", &UICardPage::m_CardBrief);
        type.Field("Card", &UICardPage::m_CardPrefab);
        type.Field("Unplaced", &UICardPage::m_CardsRoot);
        type.Field("Scroll", &UICardPage::m_ScrollView);
        type.Method("ShowItems", &UICardPage::ShowItems);
    }

    static inline Ref<UICardPage> Instance; // Null outside the lobby.
    static constexpr float ScrollSeconds = 0.15f;

    void Refresh();

    const std::vector<Ref<UICard>>& Cards() const { return m_Cards; } // By their serials.
    UICard* FindCard(std::int64_t card) const;
    UICard* FindCardWithEntityID(std::int64_t entity) const;

    UICardDeck& Deck() const { return *m_CardDeck; }
    UICardBrief& Brief() const { return *m_CardBrief; }

    void LockToTop(bool on);
    void Drag2Stall(const RectTransform& target);

    void OnPageEnter() override { m_CardDeck->RefreshUnlockDataBase(); }
    void OnPageLeave() override { m_CardDeck->Discard(); }
    void OnCreate() override;
    void OnLateUpdate() override;

private:
    void ShowItems();

    Ref<UICardDeck> m_CardDeck;
    Ref<UICardBrief> m_CardBrief;
    Asset<Template> m_CardPrefab;
    Ref<SceneObject> m_CardsRoot; // The initial parent of new views.
    Ref<ScrollView> m_ScrollView;
    std::vector<Ref<UICard>> m_Cards;
    RecordWatch m_Records;
};
