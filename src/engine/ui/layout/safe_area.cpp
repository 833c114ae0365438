#include "engine/ui/layout/safe_area.h"

#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"

REGISTER_COMPONENT(SafeArea, "SafeArea");
REGISTER_COMPONENT(FullScreen, "FullScreen");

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
    const float spare = m_MaxWidth > 0 ? std::max(area.Size.x / Canvas::PixelsPerUnit() - m_MaxWidth, 0.0f) : 0;
    transform.SizeDelta({-spare, 0});
    transform.AnchoredPosition({0, 0});
}

void FullScreen::OnUpdate()
{
    const SceneObject* const parent = Object().Parent();
    const Canvas* const canvas = Canvas::Of(Object());
    if (!canvas || !parent || !RectTransform::Of(*parent))
        return;
    Rect area = RectTransform::Of(*parent)->Area();
    for (const SceneObject* object = parent; object != &canvas->Object(); object = object->Parent())
        area.Min += Vec2(object->Position());
    const Rect& all = RectTransform::Of(canvas->Object())->Area();

    RectTransform& transform = *RectTransform::Of(Object());
    Vec4 margin = transform.Margin();
    if (m_Width)
        margin.x = all.Min.x - area.Min.x, margin.z = area.Max().x - all.Max().x;
    if (m_Height)
        margin.y = area.Max().y - all.Max().y, margin.w = all.Min.y - area.Min.y;
    if (margin != transform.Margin())
        transform.Margin(margin);
}
