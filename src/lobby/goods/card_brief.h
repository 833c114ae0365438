// A card's key stats, which pop up above it while it is held: template lobby/goods/brief, in front of the cards. Call
// Assign() when the pointer goes down on a card and Hide() when it goes up or begins a drag.
#pragma once

#include "coreobjects/records/cards.h"
#include "engine/core/assets/templates.h"
#include "engine/ui/rect_transform.h"
#include "kit/coroutines.h"

class UICardBrief final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Root", &UICardBrief::m_RootNode);
        type.Field("Items", &UICardBrief::m_ItemsRoot);
        type.Field("Item", &UICardBrief::m_ItemPrefab);
    }

    // Shows it after a second, or as the pointer presses harder where the device feels that.
    void Assign(const CoreObjects::Card& card, int level, const RectTransform& element, int pointer);
    void Hide();
    bool isShown() const { return m_IsShown; } // Not while it only grows with a light press.

private:
    Routine CoShow(Ref<const RectTransform> element, int pointer);
    void PlaceAbove(const RectTransform& element);
    Routine CoHide();

    Ref<RectTransform> m_RootNode, m_ItemsRoot;
    Asset<Template> m_ItemPrefab;
    KSObjectCoroutine m_State{*this};
    bool m_IsShown = false;
};
