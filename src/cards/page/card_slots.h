// The containers of the card page's views: a slot, a slot of the deck, and a titled group of slots.
#pragma once

#include "cards/page/page_card.h"
#include "engine/animation/animator.h"
#include "engine/core/assets/templates.h"

// A tap goes to the deck editor; holding shows the card's brief.
class UICardSlot : public Component, public OnPointerDown, public OnPointerUp, public OnPointerExit
{
public:
    static void Describe(auto& type)
    {
        type.Field("Content", &UICardSlot::m_ContentRect);
        type.Method("Tap", &UICardSlot::Tap);
    }

    UICard* pluggedCard() const;
    void SetCard(UICard& card); // Removes the card from its previous slot.

    void PointerDown(PointerEvent& event) override;
    void PointerUp(PointerEvent& event) override;
    void PointerExit(PointerEvent& event) override { PointerUp(event); }

private:
    void Tap();

    Ref<RectTransform> m_ContentRect;
};

class UIDeckSlot final : public UICardSlot
{
public:
    static void Describe(auto& type)
    {
        UICardSlot::Describe(type);
        type.Field("CardType", &UIDeckSlot::CardType);
    }

    void Highlight(bool highlighted);

    int CardType = static_cast<int>(KSGlobalEnum::CARD_TYPE::ARMY);

private:
    bool m_Highlighted = false;
};

class UICardCollection final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("CardType", &UICardCollection::CardType);
        type.Field("ShownEmpty", &UICardCollection::m_ShownEmpty);
        type.Field("Count", &UICardCollection::m_CountText);
        type.Field("Cards", &UICardCollection::m_CardsRoot);
        type.Field("Slot", &UICardCollection::m_SlotPrefab);
    }

    void Show(const std::vector<UICard*>& cards);
    std::vector<UICard*> cards() const;

    static constexpr int Limited = -1;
    int CardType = Limited; // The card type that it accepts.

private:
    bool m_ShownEmpty = false;
    Ref<Label> m_CountText;
    Ref<SceneObject> m_CardsRoot;
    Asset<Template> m_SlotPrefab;
};
