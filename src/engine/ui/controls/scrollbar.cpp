/*
 * Places a handle by a scrollable's position and visible fraction, and turns drags on the track
 * into positions. The two directions use inverse formulas, so the handle's middle stays under the
 * pointer between the ends.
 */
#include "engine/ui/controls/scrollbar.h"

#include "engine/ui/screen_point.h"

#include <algorithm>

REGISTER_COMPONENT(Scrollbar, "Scrollbar");

void Scrollbar::OnLateUpdate()
{
    const Scrollable* target = Target();
    if (!target || !m_Handle)
        return;
    const float size = target->VisibleFraction()[Axis()];
    Vec2 low(0), high(1);
    // The handle moves within the part of the track it leaves free: position 0.5 at size 0.2 spans
    // 0.4 to 0.6.
    low[Axis()] = std::clamp(target->Position()[Axis()], 0.0f, 1.0f) * (1 - size);
    high[Axis()] = low[Axis()] + size;
    m_Handle->AnchorMin(low);
    m_Handle->AnchorMax(high);
    m_Handle->SizeDelta({0, 0});
    SetActive(m_Handle, !m_AutoHide || size < 1);
}

// The middle of the handle follows the pointer.
void Scrollbar::Drag(PointerEvent& event)
{
    Scrollable* target = Target();
    const auto point = PointOn(Object(), event.Position);
    const float size = target ? target->VisibleFraction()[Axis()] : 1;
    // A missing target counts as size 1, so past this check the target isn't null and 1 - size
    // isn't zero.
    if (!point || size >= 1)
        return;
    const Rect& track = RectTransform::Of(Object())->Area();
    const float along = (*point - track.Min)[Axis()] / track.Size[Axis()];
    Vec2 position = target->Position();
    position[Axis()] = std::clamp((along - size / 2) / (1 - size), 0.0f, 1.0f);
    target->Position(position);
}

void Scrollbar::DragEnd(PointerEvent&)
{
    if (Scrollable* target = Target())
        target->Settle();
}
