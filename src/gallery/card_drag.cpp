/*
 * Shows copies of cards while they are dragged and in the slots they are dropped on; the card
 * itself is never moved. CardDrag makes a copy when the drag begins and destroys it at the end,
 * while CardSlot makes its own from the dragged object.
 */
#include "gallery/card_drag.h"

#include "engine/animation/tween.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/group.h"
#include "engine/ui/screen_point.h"

REGISTER_COMPONENT(CardDrag, "CardDrag");
REGISTER_COMPONENT(CardSlot, "CardSlot");

namespace {

// Display only: pointers pass through.
SceneObject& CopyCard(const SceneObject& card, SceneObject* parent)
{
    SceneObject& copy = Instantiate(card, parent);
    // Without these the copy can't be pressed or dragged itself.
    Destroy(copy.Get<Control>());
    Destroy(copy.Get<CardDrag>());
    copy.Add<Group>().Hits(false);
    RectTransform& transform = *RectTransform::Of(copy);
    transform.AnchorPreset("center");
    transform.AnchoredPosition({0, 0});
    return copy;
}

} // namespace

void CardDrag::DragBegin(PointerEvent& event)
{
    m_Copy = CopyCard(Object(), m_Over.Get());
    Tween(m_Copy).Scale(1.1f, 0.15f);
    Drag(event);
}

void CardDrag::Drag(PointerEvent& event)
{
    // If there is no point on the overlay, the copy stays where it was.
    if (const auto point = m_Copy && m_Over ? PointOn(*m_Over, event.Position) : std::nullopt)
        m_Copy->Position({*point, 0});
}

void CardDrag::DragEnd(PointerEvent&) { Destroy(m_Copy.Get()); }

void CardSlot::OnFirstFrame()
{
    if (m_Card)
        Take(*m_Card);
}

void CardSlot::Drop(PointerEvent& event)
{
    if (event.Dragged && event.Dragged->Get<CardDrag>())
        Take(*event.Dragged);
}

void CardSlot::Take(const SceneObject& card)
{
    Destroy(m_Copy.Get());
    m_Copy = CopyCard(card, &Object());
    // Fits the heights: a card of 200 in a slot of 100 starts at 0.65 and settles at 0.5.
    const float scale = RectTransform::Of(Object())->SizeDelta().y / RectTransform::Of(card)->SizeDelta().y;
    m_Copy->Scale(Vec3(scale * 1.3f));
    Tween(m_Copy).Scale(scale, 0.25f, Ease::OutBack);
}
