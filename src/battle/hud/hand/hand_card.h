// One slot's card, and the gestures that play it: press to select, drag onto the field (or tap the field) to deploy,
// drag down to turn it into its SP form, drop on the human race card to set it aside. The card only sends action words;
// it shows whatever the simulation has in its slot.
#pragma once

#include "battle/hud/hand/battle_card_face.h"
#include "battle/hud/hand/deploy_card_info.h"

class WLBattleCardSlotSet;

class WLBattleCard final : public HudPart, public OnPointerDown, public OnPointerUp, public OnDrag
{
public:
    enum class State
    {
        Normal,
        TurnHint, // a turn gesture is under way
        Turning,
        Using // aimed at the field, or dropped there and not yet played
    };

    static void Describe(auto& type)
    {
        type.Field("Face", &WLBattleCard::m_Face);
        type.Field("Highlight", &WLBattleCard::m_Highlight);
        type.Field("Shake", &WLBattleCard::m_Shake);
        type.Field("DeployCardInfo", &WLBattleCard::m_DeployCardInfoPrefab);
        type.Field("SelectSound", &WLBattleCard::m_SelectSound);
        type.Field("TurnSound", &WLBattleCard::m_TurnSound);
    }

    void Initial(WLBattleCardSlotSet& hand, int slot);

    int Slot() const { return m_Slot; }
    const DeckCard* Card() const { return m_Card; }
    const BattleCardFace& Face() const { return *m_Face; }
    State CurrentState() const { return m_State; }
    bool Interactable() const;
    bool IsHeld() const { return m_IsPressed || m_Finger; } // under a finger, also before that moves

    // For a touch on the field, which continues as a drag of the selected card.
    void PointerToOrigin();

    void PointerDown(PointerEvent& event) override;
    void PointerUp(PointerEvent& event) override;
    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void DragEnd(PointerEvent& event) override;

    // Ends a gesture without playing the card.
    void DiscardDrag();

    void OnDisable() override { SetActive(m_DeployCardInfo, false); }

    // For the tutorial.
    bool AllowDrag = true, AllowDeploy = true, AllowTurn = true;
    std::function<bool(FVector3)> DeployFilter;
    std::function<FVector3(FVector3)> DeployModifier;
    Event<> TurnAction;

private:
    void Refresh() override;
    void FollowSlot();
    void FollowDeploy();
    void CurrentState(State state);

    bool IsRaceCard() const { return m_Slot == PlayerBattleCards::RACE_CARD_INDEX; }
    bool TakesHandCards() const; // The human race card is neither selected nor aimed.
    bool CanBeTurn() const { return m_Slot < PlayerBattleCards::MAX_MAIN_CARD && m_Card->SPCard; }
    bool Accepts(const PointerEvent& event) const;
    bool IsDesiredToTurn(Vec2 pointer) const;
    bool IsOverSlot(Vec2 pointer) const;

    void OnDragInField(Vec2 pointer);
    void Deploy(FVector3 position);
    void Turn();
    void ShowDeployHint(FVector3 position);
    void HideDeployHint();
    void AnimateToOrigin();

    Ref<BattleCardFace> m_Face;
    Ref<SceneObject> m_Highlight;
    Ref<Animator> m_Shake;
    Asset<Template> m_DeployCardInfoPrefab;
    Asset<Sound> m_SelectSound, m_TurnSound;

    Ref<WLBattleCardSlotSet> m_Hand;
    int m_Slot = PlayerBattleCards::INVALID_CARD_INDEX;
    const DeckCard* m_Card = nullptr;
    int m_Plays = 0; // the slot's play count, as last seen
    State m_State = State::Normal;

    bool m_IsPressed = false;
    std::optional<int> m_Finger; // the dragging pointer
    Vec2 m_PointerStart{0, 0}, m_Pointer{0, 0};
    bool m_isDraggingOutside = false;

    std::optional<FVector3> m_DeployPosition; // while its hint shows
    bool m_IsDropped = false;                 // and not yet played
    bool m_IsWaitingForCost = false;
    int m_TurnFrame = 0;
    Ref<WLDeployCardInfo> m_DeployCardInfo;
};
