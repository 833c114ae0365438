#include "engine/ui/layout/safe_area.h"

#include "engine/graphics/screen.h"

REGISTER_COMPONENT(SafeArea, "SafeArea");

void SafeArea::OnCreate()
{
    RectTransform::Ensure(Object());
    OnUpdate();
}

void SafeArea::OnUpdate()
{
    const Rect area = Screen::SafeArea();
    const Vec2 screen = Screen::Size();
    if (area == m_Area && screen == m_Screen)
        return;
    m_Area = area;
    m_Screen = screen;
    RectTransform& transform = *RectTransform::Of(Object());
    transform.AnchorMin({area.Min.x / screen.x, 1 - area.Max().y / screen.y}); // The screen's y points down.
    transform.AnchorMax({area.Max().x / screen.x, 1 - area.Min.y / screen.y});
    transform.SizeDelta({0, 0});
    transform.AnchoredPosition({0, 0});
}
