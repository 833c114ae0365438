// The look of a card in a battle: portrait, cost, markers, and the overlay while it can't be played.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/text/label.h"
#include "simulation/cards/card_system.h"

class BattleCardFace final : public Component
{
public:
    // The registered names differ from the member names, so renaming a member leaves them as they
    // are.
    static void Describe(auto& type)
    {
        type.Field("Picture", &BattleCardFace::m_CardImage);
        type.Field("CostObject", &BattleCardFace::m_CostObject);
        type.Field("Cost", &BattleCardFace::m_CostLabel);
        type.Field("CostColor", &BattleCardFace::m_CostColor);
        type.Field("RaisedColor", &BattleCardFace::m_RaisedColor);
        type.Field("LoweredColor", &BattleCardFace::m_LoweredColor);
        type.Field("Turn", &BattleCardFace::m_TurnObject);
        type.Field("Passive", &BattleCardFace::m_PassiveObject);
        type.Field("Mask", &BattleCardFace::m_CardMask);
        type.Field("Mask2", &BattleCardFace::m_CardMask2);
        type.Field("Ready", &BattleCardFace::m_Hint);
        type.Field("ReadyCount", &BattleCardFace::m_ReadyCountLabel);
    }

    // Call one of them every frame.
    void Show(const DeckCard& card, float crystals, bool canBeTurned);
    void ShowRaceCard(const DeckCard& card, const WLRaceCard& cooldown);

    SceneObject* CostObject() const { return m_CostObject.Get(); }
    // Derived from the label, so it is null when no label is assigned.
    SceneObject* ReadyCountObject() const { return m_ReadyCountLabel ? &m_ReadyCountLabel->Object() : nullptr; }

private:
    void ShowPicture(const DeckCard& card);

    Ref<Image> m_CardImage;
    // Switched off for race cards, which show a cooldown in place of a cost.
    Ref<SceneObject> m_CostObject;
    Ref<Label> m_CostLabel;
    // Normal, above and below the cost in the card's data; an equal cost takes the first.
    Color m_CostColor, m_RaisedColor, m_LoweredColor;
    // The turn marker is set by Show alone, the passive one by both paths.
    Ref<SceneObject> m_TurnObject, m_PassiveObject;
    // Its amount is the share still missing, so 0 leaves the card uncovered.
    Ref<Image> m_CardMask;
    Ref<Image> m_CardMask2; // lighter: the next charge, while one is ready
    // Follows the cooldown's IsReady, and only ShowRaceCard updates it.
    Ref<SceneObject> m_Hint;
    Ref<Label> m_ReadyCountLabel;

    // The data whose portrait is on display. It is compared by address and starts as null, so the
    // first card shown loads its picture.
    const CardData* m_PictureCard = nullptr;
};
