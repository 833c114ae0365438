#include "ui/windows/animated_tag_window.h"

#include "ui/rect_transform_extensions.h"
#include "ui/windows/animated_window.h"

#include <algorithm>

using RectTransformExtensions::GetWorldRect;

REGISTER_COMPONENT(UIAnimatedTagWindow, "TagWindow");

void UIAnimatedTagWindow::Show(RectTransform& tagTo)
{
    m_CurrentTagTo = tagTo;
    Show();
}

void UIAnimatedTagWindow::OnUpdate()
{
    if (isShown() && m_CurrentTagTo && !m_CurrentTagTo->Object().ActiveInTree())
        Close();
}

Routine UIAnimatedTagWindow::OnFade(bool isOpen)
{
    using Fade = UIAnimatedWindow::FadeDescriptor;
    if (isOpen)
        PlaceFrame();
    const Fade fade = isOpen ? Fade{m_CurrentSize * 0.75f, m_CurrentSize, Ease::OutBack, 0.25f}
                             : Fade{m_CurrentSize, m_CurrentSize * 0.25f, Ease::InBack, 0.25f};
    co_await UIAnimatedWindow::CoScale(m_CanvasGroup, m_TagFrame->Object(), fade, isOpen);
}

void UIAnimatedTagWindow::PlaceFrame()
{
    m_TagFrame->Object().Scale(Vec3(1));
    if (!m_CurrentTagTo) {
        m_CurrentSize = 1;
        m_TagFrame->AnchoredPosition({0, 0});
        return;
    }
    m_TagFrame->RebuildNow(); // The window, or its text, may be new.
    const Rect tag = GetWorldRect(m_CurrentTagTo.Get()), frame = GetWorldRect(m_TagFrame.Get());
    m_CurrentSize = std::min(std::max(tag.Size.x / frame.Size.x, m_Scale.Min), m_Scale.Max);

    const Vec2 size = frame.Size * m_CurrentSize;
    Rect place{{tag.Center().x - size.x / 2, tag.Max().y}, size};
    if (m_InnerWindow)
        AdjustInnerWindowRect(place, tag);
    m_TagFrame->Object().WorldPosition(Vec3(place.Center(), 0));
}

// Below the element where there is no room above it. A frame larger than the window is aligned to its right and top
// edges.
void UIAnimatedTagWindow::AdjustInnerWindowRect(Rect& rect, const Rect& tag) const
{
    const Rect window = GetWorldRect(RectTransform::Of(Object()));
    if (const float below = tag.Min.y - rect.Size.y; rect.Max().y > window.Max().y && below >= window.Min.y)
        rect.Min.y = below;
    rect.Min = glm::min(glm::max(rect.Min, window.Min), window.Max() - rect.Size);
}
