// One player's hand: four cards, the next card, the race or ambush card, and the crystals. It shows only for a dealt
// deck, and an opponent's only in a replay. The viewing player's also keeps the selection.
#pragma once

#include "battle/hud/hand/crystal_row.h"
#include "battle/hud/hand/deploy_aim.h"
#include "battle/hud/hand/hand_card.h"
#include "lobby/goods/card_brief.h"

class WLBattleCardSlotSet final : public HudPart
{
public:
    static void Describe(auto& type)
    {
        type.Field("HudSlot", &WLBattleCardSlotSet::m_HudSlot);
        type.Field("Cards", &WLBattleCardSlotSet::m_Cards);
        type.Field("Next", &WLBattleCardSlotSet::m_NextCard);
        type.Field("RaceText", &WLBattleCardSlotSet::m_RaceText);
        type.Field("Crystals", &WLBattleCardSlotSet::m_CrystalSet);
        type.Field("Aim", &WLBattleCardSlotSet::m_AimPrefab);
        type.Field("MarkRoot", &WLBattleCardSlotSet::m_MarkRoot);
        type.Field("Brief", &WLBattleCardSlotSet::m_Brief);
    }

    const PlayerBattleCards& Cards() const { return Battle().Cards.GetPlayerCards(m_PlayerID); }
    WLBattleCard& GetCardWithIndex(int slot) const { return *m_Cards[slot]; }
    bool IsControllable() const { return m_HudSlot == 0 && Module().TakesInput(); }

    float Crystals() const; // spendable, including the fraction of the next
    bool IsFull() const { return Battle().Cost.CurrCost(m_PlayerID) >= Battle().Cost.MaxCost(); }

    // The player's own selection shows immediately; the others' come with their action words.
    int SelectedSlot() const;
    WLBattleCard* selectedCard() const { return m_SelectedCard.Get(); }
    void SelectCard(WLBattleCard& card);
    void Deselect(const WLBattleCard& card); // if it is the selected one

    // For its cards.
    bool DropOnRaceCard(WLBattleCard& card);
    void ShowRefusal(int slot) const;
    void ShowBrief(const WLBattleCard& card, int pointer);
    void HideBrief() { m_Brief->Hide(); }
    DeployAim& Aim() const { return *m_Aim; }
    SceneObject& MarkRoot() const { return *m_MarkRoot; }
    const SceneObject& NextSlot() const { return m_NextCard->Object(); }

    static bool IsOver(const SceneObject& area, Vec2 screenPoint);
    bool IsOverHand(Vec2 screenPoint) const { return IsOver(Object(), screenPoint); }
    bool IsOverMainSlot(Vec2 screenPoint) const;

    bool CloseOpened() override; // Takes back the card that is held.
    void OnDisable() override;

private:
    void Begin() override;
    void Refresh() override;

    int m_HudSlot = 0;
    std::vector<Ref<WLBattleCard>> m_Cards; // by slot; each is the child of its slot's object
    Ref<BattleCardFace> m_NextCard;
    Ref<Label> m_RaceText;
    Ref<WLBattleCrystalSet> m_CrystalSet;
    Asset<Template> m_AimPrefab;
    Ref<SceneObject> m_MarkRoot;
    Ref<UICardBrief> m_Brief;

    WLBattlePlayerID m_PlayerID;
    Ref<WLBattleCard> m_SelectedCard;
    Ref<DeployAim> m_Aim; // in the 3D scene
};
