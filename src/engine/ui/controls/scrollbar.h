// A scroll bar for a scroll view or a paged view. Its object is the track; dragging on it scrolls.
//
//   - Rect: { anchor: stretch right, size: [12, 0] }
//     Image: {}
//     Scrollbar: { Target: List, Handle: Handle }
//     children: [{ name: Handle, Rect: {}, Image: {} }]
//
// The shipped game doesn't use it.
#pragma once

#include "engine/ui/controls/scrollable.h"
#include "engine/ui/rect_transform.h"

class Scrollbar final : public Component, public OnDrag
{
public:
    static void Describe(auto& type)
    {
        type.Field("Target", &Scrollbar::m_Target);
        type.Field("Handle", &Scrollbar::m_Handle);
        type.Field("Vertical", &Scrollbar::m_Vertical);
        type.Field("AutoHide", &Scrollbar::m_AutoHide);
    }

    void OnLateUpdate() override;
    void Drag(PointerEvent& event) override;
    void DragEnd(PointerEvent& event) override;

private:
    Scrollable* Target() const { return m_Target ? m_Target->Get<Scrollable>() : nullptr; }
    int Axis() const { return m_Vertical ? 1 : 0; }

    Ref<SceneObject> m_Target;
    Ref<RectTransform> m_Handle; // A child of the track.
    bool m_Vertical = true;
    bool m_AutoHide = true; // Hides the handle while all of the content is in view.
};
