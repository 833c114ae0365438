/*
 * Turns taps and drags into a value, and shows it through the horizontal anchors of the fill and
 * the handle. Input goes through Follow to Value, which can raise the event; enabling and field
 * changes go straight to Show, which doesn't.
 */
#include "engine/ui/controls/slider.h"

#include "engine/ui/controls/scrollable.h"
#include "engine/ui/screen_point.h"

#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(Slider, "Slider");

void Slider::OnEnable()
{
    Control::OnEnable();
    Show(m_Value);
}

void Slider::OnFieldChanged()
{
    Control::OnFieldChanged();
    Show(m_Value);
}

void Slider::Value(float value)
{
    // The comparison uses the value after Show has rounded and limited it, so a drag within one
    // whole number raises nothing.
    const float before = m_Value;
    Show(value);
    if (m_Value != before && Running())
        OnChange(m_Value);
}

void Slider::Show(float value)
{
    // Content may set the value before the limits: they apply once the slider runs.
    m_Value = Running() ? std::clamp(WholeNumbers ? std::round(value) : value, Min, std::max(Min, Max)) : value;
    const float part = Max > Min ? std::clamp((m_Value - Min) / (Max - Min), 0.0f, 1.0f) : 0;
    if (RectTransform* fill = m_Fill.Get())
        fill->AnchorMax({part, fill->AnchorMax().y});
    if (RectTransform* handle = m_Handle.Get()) {
        handle->AnchorMin({part, handle->AnchorMin().y});
        handle->AnchorMax({part, handle->AnchorMax().y});
    }
}

void Slider::Click(PointerEvent& event) { Follow(event); }

// A sideways drag stays with the slider, and so does a vertical one that has no scrollable around
// it.
void Slider::DragBegin(PointerEvent& event)
{
    // Passes the drag to the enclosing list.
    if (SceneObject* list = event.Sideways() ? nullptr : Scrollable::Around(Object(), event))
        event.Dragged = list;
}

void Slider::Drag(PointerEvent& event) { Follow(event); }

void Slider::Follow(const PointerEvent& event)
{
    // The handle's anchors are fractions of its parent, so that rectangle is the track.
    const RectTransform& track = m_Handle ? *RectTransform::Of(*m_Handle->Object().Parent()) : Transform();
    const auto point = PointOn(track.Object(), event.Position);
    if (point && Usable() && track.Size().x > 0)
        Value(Min + (Max - Min) * std::clamp((point->x - track.Area().Min.x) / track.Size().x, 0.0f, 1.0f));
}
