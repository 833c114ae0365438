// One card of a deck before a battle: template progression/deck/card. Four of them make the row progression/deck/row.
#pragma once

#include "coreobjects/records/battle/battles.h"
#include "coreobjects/records/missions.h"
#include "lobby/goods/card_view.h"

class UIPVEDeckCard final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Visual", &UIPVEDeckCard::m_Visual);
        type.Field("Indicator", &UIPVEDeckCard::m_Indicator);
    }

    void Assign(const CoreObjects::ScriptedCard& card, bool canLevelUp = false);

    // Fill the row's cells from the left and hide the rest. Only the player's own cards show that they can level up.
    static void ShowRow(SceneObject& row, const std::vector<CoreObjects::ScriptedCard>& cards, bool areOwn = false);
    static void ShowRow(SceneObject& row, const CoreObjects::CardDeck& deck, bool isOwn);

private:
    Ref<UICardInfoVisual> m_Visual;
    Ref<SceneObject> m_Indicator;
};
