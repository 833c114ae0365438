#include "engine/ui/controls/scroll_view.h"

#include "engine/core/clock.h"
#include "engine/ui/screen_point.h"

#include <glm/common.hpp>

#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(ScrollView, "ScrollView");

namespace {

constexpr float Friction = 2;        // Exponential decay of the velocity, per second.
constexpr float Stiffness = 20;      // The stiffness of the spring that pulls the content back from overscroll.
constexpr float UnitsPerNotch = 150; // Per mouse wheel notch.

// Rubber-banding: the overscroll for a pulled distance, never more than the view's size.
float Stretch(float distance, float size) { return size > 0 ? distance * size / (size + 2 * std::abs(distance)) : 0; }

} // namespace

const RectTransform& ScrollView::View() const { return *RectTransform::Of(*m_Content->Object().Parent()); }

Rect ScrollView::ContentArea() const
{
    return {Vec2(m_Content->Object().Position()) + m_Content->Area().Min, m_Content->Size()};
}

// The offset that would clamp the content to the view after this move. Content smaller than the view is aligned to its
// upper left corner.
Vec2 ScrollView::ClampOffset(Vec2 offset) const
{
    const Rect& view = View().Area();
    const Rect content{ContentArea().Min + offset, m_Content->Size()};
    const Vec2 toLow = view.Min - content.Min, toHigh = view.Max() - content.Max();
    Vec2 back(0);
    for (int axis = 0; axis < 2; ++axis) {
        if (!MovesAlong(axis))
            continue;
        if (content.Size[axis] <= view.Size[axis])
            back[axis] = axis == 0 ? toLow.x : toHigh.y;
        else
            back[axis] = std::min(toLow[axis], 0.0f) + std::max(toHigh[axis], 0.0f);
    }
    return back;
}

void ScrollView::Move(Vec2 offset)
{
    if (offset == Vec2(0))
        return;
    m_Content->AnchoredPosition(m_Content->AnchoredPosition() + offset);
    OnChange();
}

// By code

Vec2 ScrollView::Position() const
{
    const Rect& view = View().Area();
    const Rect content = ContentArea();
    Vec2 position(0, 1);
    for (int axis = 0; axis < 2; ++axis)
        if (content.Size[axis] > view.Size[axis])
            position[axis] = (view.Min[axis] - content.Min[axis]) / (content.Size[axis] - view.Size[axis]);
    return position;
}

void ScrollView::Position(Vec2 position)
{
    m_Content->RebuildNow();
    Stop();
    m_Placed = true;
    const Rect& view = View().Area();
    const Rect content = ContentArea();
    Vec2 offset = view.Min - content.Min - position * (content.Size - view.Size);
    offset *= Vec2(m_Horizontal, m_Vertical);
    Move(offset + ClampOffset(offset));
}

Vec2 ScrollView::VisibleFraction() const
{
    return glm::min(View().Size() / glm::max(m_Content->Size(), Vec2(1)), Vec2(1));
}

void ScrollView::Show(const RectTransform& part)
{
    m_Content->RebuildNow();
    Stop();
    m_Placed = true;
    const Mat4 toView = glm::inverse(View().Object().ToWorld()) * part.Object().ToWorld();
    const Vec2 low(toView * Vec4(part.Area().Min, 0, 1)), high(toView * Vec4(part.Area().Max(), 0, 1));
    const Rect& view = View().Area();
    Vec2 offset = glm::min(view.Max() - high, Vec2(0)) + glm::max(view.Min - low, Vec2(0));
    offset *= Vec2(m_Horizontal, m_Vertical);
    Move(offset + ClampOffset(offset));
}

void ScrollView::Shift(Vec2 offset)
{
    m_Grip -= offset;
    m_Last += offset;
    Move(offset);
}

// By the player

void ScrollView::DragPossible(PointerEvent&) { Stop(); }

void ScrollView::DragBegin(PointerEvent& event)
{
    if (!MovesAlong(event.Sideways() ? 0 : 1))
        if (SceneObject* around = Around(Object(), event)) {
            event.Dragged = around;
            return;
        }
    const auto point = PointOn(View().Object(), event.Position);
    if (m_Pointer || !point)
        return;
    m_Pointer = event.Pointer;
    m_Grip = *point - m_Content->AnchoredPosition();
    m_Last = m_Content->AnchoredPosition();
}

void ScrollView::Drag(PointerEvent& event)
{
    const auto point = PointOn(View().Object(), event.Position);
    if (m_Pointer != event.Pointer || !point)
        return;
    const Vec2 offset = (*point - m_Grip - m_Content->AnchoredPosition()) * Vec2(m_Horizontal, m_Vertical);
    const Vec2 back = ClampOffset(offset), size = View().Size();
    Move(offset + back - Vec2(Stretch(back.x, size.x), Stretch(back.y, size.y)));
}

void ScrollView::DragEnd(PointerEvent& event)
{
    if (m_Pointer == event.Pointer)
        m_Pointer.reset();
}

void ScrollView::Scroll(PointerEvent& event, Vec2 notches)
{
    if (!m_Vertical && notches.x == 0) { // A row in a list lets the list scroll.
        SceneObject* around = Around(Object(), 1);
        if (OnScroll* list = around ? around->Get<OnScroll>() : nullptr)
            return list->Scroll(event, notches);
        notches = {-notches.y, 0};
    }
    m_Velocity -= notches * Vec2(m_Horizontal, m_Vertical) * UnitsPerNotch * Friction;
}

void ScrollView::OnUpdate()
{
    if (!m_Content || View().Size() == Vec2(0))
        return;
    if (!std::exchange(m_Placed, true)) {
        m_Content->RebuildNow(); // The view may have been laid out before the content became active.
        Move(ClampOffset({0, 0}));
    }
    const float seconds = Time::UnscaledDelta();
    if (seconds <= 0)
        return;

    if (m_Pointer) {
        const Vec2 position = m_Content->AnchoredPosition();
        m_Velocity = glm::mix(m_Velocity, (position - m_Last) / seconds, std::min(seconds * 15, 1.0f));
        m_Last = position;
        return;
    }
    const Vec2 back = ClampOffset({0, 0});
    if (back == Vec2(0) && m_Velocity == Vec2(0))
        return;
    Vec2 offset(0);
    for (int axis = 0; axis < 2; ++axis) {
        float& speed = m_Velocity[axis];
        if (back[axis] != 0) { // A critically damped spring.
            const float pull = speed - Stiffness * back[axis], rest = std::exp(-Stiffness * seconds);
            offset[axis] = back[axis] + (pull * seconds - back[axis]) * rest;
            speed = (speed - Stiffness * pull * seconds) * rest;
            if (std::abs(back[axis] - offset[axis]) < 0.1f && std::abs(speed) < 10) {
                offset[axis] = back[axis];
                speed = 0;
            }
        } else {
            const float rest = std::exp(-Friction * seconds);
            offset[axis] = speed * (1 - rest) / Friction;
            speed = std::abs(speed) < 5 ? 0 : speed * rest;
        }
    }
    Move(offset);
}

void ScrollView::OnDisable()
{
    m_Pointer.reset();
    Stop();
}
