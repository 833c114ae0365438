#include "ui/paged_rect.h"

#include "engine/core/clock.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/screen_point.h"
#include "ui/scene_guide.h"

#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(PagedRect, "PagedRect");

namespace {

constexpr Vec2 FlipY{1, -1}; // Between the canvas, whose y points up, and the rows of pages.

// Sizes it like its parent, offset right and up in multiples of that size.
void Place(RectTransform& transform, Vec2 sizes)
{
    transform.AnchorMin(sizes);
    transform.AnchorMax(sizes + Vec2(1));
    transform.SizeDelta({0, 0});
    transform.AnchoredPosition({0, 0});
}

template <class Hook> void NotifyPage(const RectTransform* page, Hook hook)
{
    if (!page)
        return;
    for (const auto& component : page->Object().Components())
        if (auto* handler = dynamic_cast<IPagedHandler*>(component.get()))
            (handler->*hook)();
}

} // namespace

// Pages

void PagedRect::OnCreate() { PlacePages(); }

void PagedRect::PlacePages()
{
    for (int i = 0; i < Count(); ++i) {
        RectTransform& page = RectTransform::Ensure(m_Content->Object().Child(i));
        Place(page, PlaceOf(i) * FlipY);
    }
    LookAt({0, 0});
}

void PagedRect::OnFirstFrame() { NotifyPage(currentPage(), &IPagedHandler::OnPageEnter); }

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
    const Vec2 way = PlaceOf(page) - PlaceOf(m_CurrentPage);
    m_CurrentPage = page;
    m_Pointer.reset();
    LookAt(m_Offset - way); // Keeps the view where it is.
    SlideToPage();
    NotifyPage(left, &IPagedHandler::OnPageLeave);
    NotifyPage(currentPage(), &IPagedHandler::OnPageEnter);
    onPageChanged(page);
}

Vec2 PagedRect::Pages() const
{
    const int count = std::max(Count(), 1), columns = m_Columns > 0 ? std::min(m_Columns, count) : count;
    return Vec2(columns, (count + columns - 1) / columns);
}

Vec2 PagedRect::PlaceOf(int page) const
{
    const int columns = static_cast<int>(Pages().x);
    return Vec2(page % columns, page / columns);
}

int PagedRect::NearestPage() const
{
    const Vec2 place = glm::clamp(glm::round(PlaceOf(m_CurrentPage) + m_Offset), Vec2(0), Pages() - 1.0f);
    return std::min(static_cast<int>(place.y * Pages().x + place.x), Count() - 1);
}

// The content is placed by its anchors, so the current page still fills the view when that is resized.
void PagedRect::LookAt(Vec2 offset)
{
    m_Offset = offset;
    Place(*m_Content, -(PlaceOf(m_CurrentPage) + offset) * FlipY);
    onValueChanged();
}

Vec2 PagedRect::Position() const
{
    const Vec2 fraction = (PlaceOf(m_CurrentPage) + m_Offset) / glm::max(Pages() - 1.0f, Vec2(1));
    return {fraction.x, 1 - fraction.y};
}

void PagedRect::Position(Vec2 position)
{
    m_Settling.Stop();
    LookAt(Vec2(position.x, 1 - position.y) * (Pages() - 1.0f) - PlaceOf(m_CurrentPage));
}

void PagedRect::Settle()
{
    SlideToPage();
    Show(NearestPage());
}

void PagedRect::SlideToPage()
{
    constexpr float SmoothingTimesToRest = 3.5f;
    m_Settling.Stop();
    m_Settling = Tween(*this)
                     .Value(m_Offset, Vec2(0), m_Elasticity * SmoothingTimesToRest, [this](Vec2 at) { LookAt(at); })
                     .Unscaled();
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
        SlideToPage();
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
    m_Grip = m_Offset + *point * FlipY / PageSize();
    m_DraggingStartTime = Time::Real();
}

void PagedRect::Drag(PointerEvent& event)
{
    const auto point = PointOn(Object(), event.Position);
    if (m_Pointer != event.Pointer || !point)
        return;
    const Vec2 wanted = (m_Grip - *point * FlipY / PageSize()) * Vec2(MovesAlong(0), MovesAlong(1));
    const Vec2 page = PlaceOf(m_CurrentPage), held = glm::clamp(wanted, -page, Pages() - 1.0f - page);
    const Vec2 beyond = wanted - held; // Rubber-banding beyond the first and the last page.
    LookAt(held + beyond / (1.0f + 2.0f * glm::abs(beyond)));
}

void PagedRect::DragEnd(PointerEvent& event)
{
    if (m_Pointer != event.Pointer)
        return;
    DropDrag();
    if (UIGuide::IsBlocking()) // A lesson has begun meanwhile. It needs this page.
        return;
    const bool flick = Time::Real() - m_DraggingStartTime < m_PagingTimeThreshold;
    const int axis = event.Sideways() ? 0 : 1;
    if (flick && MovesAlong(0) && MovesAlong(1))
        return; // In a grid, flicks turn no pages.
    if (flick && MovesAlong(axis))
        return Show(m_CurrentPage + (event.Position[axis] < event.PressPosition[axis] ? 1 : -1));
    const int before = m_CurrentPage;
    Show(NearestPage());
    if (flick && m_CurrentPage != before)
        onPageDragged(m_CurrentPage);
}
