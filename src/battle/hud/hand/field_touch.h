// While a card is selected, touches on the field aim it. Otherwise they pass through to the units.
#pragma once

#include "battle/hud/hand/player_hand.h"

class FieldTouch final : public HudPart, public OnPointerDown, public OnPointerUp, public OnDrag
{
public:
    static void Describe(auto& type) { type.Field("Hand", &FieldTouch::m_Hand); }

    void PointerDown(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void PointerUp(PointerEvent& event) override;

private:
    void Refresh() override { Object().Get<Image>()->Hits(m_Hand->selectedCard() != nullptr); }

    Ref<WLBattleCardSlotSet> m_Hand;
};
