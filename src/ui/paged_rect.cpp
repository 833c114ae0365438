#include "ui/paged_rect.h"

#include "engine/core/clock.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/screen_point.h"

#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(PagedRect, "PagedRect");

namespace {

// As large as its parent, so many sizes of it to the right and upwards.
void Place(RectTransform& transform, Vec2 sizes, Vec2 offset)
{
    transform.AnchorMin(sizes);
    transform.AnchorMax(sizes + Vec2(1));
    transform.SizeDelta({0, 0});
    transform.AnchoredPosition(offset);
}

template <class Hook> void Tell(const RectTransform* page, Hook hook)
{
    if (!page)
        return;
    for (const auto& component : page->Object().Components())
        if (auto* handler = dynamic_cast<IPagedHandler*>(component.get()))
            (handler->*hook)();
}

} // namespace

// Pages

void PagedRect::OnCreate()
{
    for (int i = 0; i < Count(); ++i) {
        RectTransform& page = RectTransform::Ensure(m_Content->Object().Child(i));
        Place(page, m_Vertical ? Vec2(0, -i) : Vec2(i, 0), {0, 0});
    }
    LookAt(0);
}

void PagedRect::OnFirstFrame() { Tell(currentPage(), &IPagedHandler::OnPageEnter); }

RectTransform* PagedRect::currentPage() const
{
    const bool exists = m_CurrentPage >= 0 && m_CurrentPage < Count();
    return exists ? RectTransform::Of(m_Content->Object().Child(m_CurrentPage)) : nullptr;
}

void PagedRect::currentPage(const RectTransform& page)
{
    if (page.Object().Parent() == &m_Content->Object())
        Show(static_cast<int>(page.Object().SiblingIndex()));
}

void PagedRect::Show(int page)
{
    if (page == m_CurrentPage || page < 0 || page >= Count())
        return;
    const RectTransform* left = currentPage();
    const float way = static_cast<float>(page - m_CurrentPage) * PageSize();
    m_CurrentPage = page;
    m_Pointer.reset();
    LookAt(m_Offset - way); // Still the same.
    Settle();
    Tell(left, &IPagedHandler::OnPageLeave);
    Tell(currentPage(), &IPagedHandler::OnPageEnter);
    onPageChanged(page);
}

// The content is anchored to the current page: that still fills the view when the view changes its size.
void PagedRect::LookAt(float offset)
{
    m_Offset = offset;
    if (m_Vertical)
        Place(*m_Content, {0, m_CurrentPage}, {0, offset});
    else
        Place(*m_Content, {-m_CurrentPage, 0}, {-offset, 0});
    onValueChanged(normalizedPosition());
}

float PagedRect::normalizedPosition() const
{
    const float page = static_cast<float>(m_CurrentPage) + (PageSize() > 0 ? m_Offset / PageSize() : 0);
    return Count() > 1 ? page / static_cast<float>(Count() - 1) : 0;
}

void PagedRect::Settle()
{
    constexpr float Seconds = 0.35f;
    m_Settling.Stop();
    m_Settling = Tween(*this).Value(m_Offset, 0.0f, Seconds, [this](float offset) { LookAt(offset); }).Unscaled();
}

// Dragging

void PagedRect::interactible(bool interactible)
{
    m_Interactible = interactible;
    if (!interactible)
        DropDrag();
}

void PagedRect::OnDisable() { DropDrag(); }

void PagedRect::DropDrag()
{
    if (std::exchange(m_Pointer, std::nullopt))
        Settle();
}

void PagedRect::DragBegin(PointerEvent& event)
{
    if (!MovesAlong(event.Sideways() ? 0 : 1)) {
        event.Dragged = Around(Object(), event);
        return;
    }
    const auto point = PointOn(Object(), event.Position);
    if (m_Pointer || !point)
        return;
    m_Settling.Stop();
    m_Pointer = event.Pointer;
    m_Grip = Along(*point) - m_Offset;
    m_DraggingStartTime = Time::Real();
}

void PagedRect::Drag(PointerEvent& event)
{
    const auto point = PointOn(Object(), event.Position);
    if (m_Pointer != event.Pointer || !point)
        return;
    // Rubber-banding beyond the first and the last page.
    const float wanted = Along(*point) - m_Grip, size = PageSize();
    const float held = std::clamp(wanted, -size * static_cast<float>(m_CurrentPage),
                                  size * static_cast<float>(std::max(Count() - 1 - m_CurrentPage, 0)));
    const float beyond = wanted - held;
    LookAt(held + beyond * size / (size + 2 * std::abs(beyond)));
}

void PagedRect::DragEnd(PointerEvent& event)
{
    if (m_Pointer != event.Pointer)
        return;
    DropDrag();
    const bool flick = Time::Real() - m_DraggingStartTime < m_PagingTimeThreshold;
    if (flick && event.Sideways() != m_Vertical) {
        const Vec2 way = event.Position - event.PressPosition;
        Show(m_CurrentPage + (way[Axis()] < 0 ? 1 : -1));
    } else if (PageSize() > 0) {
        const int before = m_CurrentPage;
        Show(m_CurrentPage + static_cast<int>(std::round(m_Offset / PageSize())));
        if (flick && m_CurrentPage != before)
            onPageDragged(m_CurrentPage);
    }
}
