// A scroll view with inertia and overscroll, moved by dragging or the mouse wheel. The content is a child of the view
// or of a viewport inside it; a Mask there clips it.
#pragma once

#include "engine/ui/controls/scrollable.h"
#include "engine/ui/rect_transform.h"

class ScrollView final : public Component, public Scrollable, public OnDrag, public OnScroll
{
public:
    static void Describe(auto& type)
    {
        type.Field("Content", &ScrollView::m_Content);
        type.Field("Horizontal", &ScrollView::m_Horizontal);
        type.Field("Vertical", &ScrollView::m_Vertical);
        type.Field("OnChange", &ScrollView::OnChange);
    }

    Vec2 Position() const override;
    void Position(Vec2 position) override;
    Vec2 VisibleFraction() const override;
    void Show(const RectTransform& part); // Scrolls the minimum that brings it into view.
    void Shift(Vec2 offset);              // Moves the content without disturbing a drag or a fling.
    void Stop() { m_Velocity = {0, 0}; }

    RectTransform& Content() const { return *m_Content; }
    const RectTransform& View() const; // The viewport: the content's parent.

    Event<> OnChange; // Raised when it scrolls.

    bool MovesAlong(int axis) const override { return axis == 0 ? m_Horizontal : m_Vertical; }

    void OnUpdate() override;
    void OnDisable() override;
    void DragPossible(PointerEvent& event) override;
    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void DragEnd(PointerEvent& event) override;
    void Scroll(PointerEvent& event, Vec2 notches) override;

private:
    Rect ContentArea() const; // In the view's units.
    Vec2 ClampOffset(Vec2 offset) const;
    void Move(Vec2 offset);

    Ref<RectTransform> m_Content;
    bool m_Horizontal = false;
    bool m_Vertical = true;

    bool m_Placed = false;        // Once its size is known, the content is aligned to the top left.
    std::optional<int> m_Pointer; // The dragging pointer.
    Vec2 m_Grip{0, 0};            // The grab offset from the content's position.
    Vec2 m_Last{0, 0};            // Where the content was a frame ago.
    Vec2 m_Velocity{0, 0};        // Units per second.
};
