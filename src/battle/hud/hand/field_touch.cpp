/*
 * Passes touches on the field to the selected card, as if it were dragged itself. A press first
 * moves the drag's start to the card's slot, then counts as a drag.
 */
#include "battle/hud/hand/field_touch.h"

REGISTER_COMPONENT(FieldTouch, "FieldTouch");

void FieldTouch::PointerDown(PointerEvent& event)
{
    if (WLBattleCard* const card = m_Hand->selectedCard())
        card->PointerToOrigin();
    Drag(event);
}

void FieldTouch::Drag(PointerEvent& event)
{
    if (WLBattleCard* const card = m_Hand->selectedCard())
        card->Drag(event);
}

void FieldTouch::PointerUp(PointerEvent& event)
{
    if (WLBattleCard* const card = m_Hand->selectedCard())
        card->DragEnd(event);
}
