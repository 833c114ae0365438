// Pages side by side, one below the other, or in a grid, of which one fills the view. The player drags from one to the
// next; a quick flick is enough.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/controls/scrollable.h"
#include "engine/ui/rect_transform.h"

#include <glm/common.hpp>

// Callbacks for components on a page that is shown or hidden.
struct IPagedHandler
{
    virtual ~IPagedHandler() = default;
    virtual void OnPageEnter() = 0;
    virtual void OnPageLeave() = 0;
};

class PagedRect final : public Component, public Scrollable, public OnDrag
{
public:
    static void Describe(auto& type)
    {
        type.Field("Content", &PagedRect::m_Content);
        type.Field("Page", &PagedRect::m_CurrentPage);
        type.Field("Columns", &PagedRect::m_Columns);
        type.Field("Elasticity", &PagedRect::m_Elasticity);
        type.Field("PagingTimeThreshold", &PagedRect::m_PagingTimeThreshold);
        type.Property("Interactible", &PagedRect::interactible, &PagedRect::interactible);
        type.Field("OnPageChanged", &PagedRect::onPageChanged);
        type.Field("OnPageDragged", &PagedRect::onPageDragged);
        type.Field("OnValueChanged", &PagedRect::onValueChanged);
        type.Method("Show", &PagedRect::Show);
    }

    RectTransform* currentPage() const; // Null when there are no pages.
    void currentPage(const RectTransform& page);
    void Show(int page);
    void PlacePages(); // Call it after adding, removing or reordering pages.
    bool IsInPage(int page) const { return currentPage() && page == m_CurrentPage; }
    bool isMoving() const { return !m_Pointer && m_Settling.Running(); }

    bool interactible() const { return m_Interactible; }
    void interactible(bool interactible); // False: only code changes the page.

    Event<int> onPageChanged;
    Event<int> onPageDragged; // Also raised when a quick drag across the pages' axis has changed the page.
    Event<> onValueChanged;   // Position() has changed.

    bool MovesAlong(int axis) const override { return m_Interactible && Pages()[axis] > 1; }
    Vec2 Position() const override;
    void Position(Vec2 position) override;
    Vec2 VisibleFraction() const override { return Vec2(1) / Pages(); }
    void Settle() override; // Snaps to the nearest page.

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDisable() override;
    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void DragEnd(PointerEvent& event) override;

private:
    int Count() const { return static_cast<int>(m_Content->Object().ChildCount()); }
    Vec2 Pages() const;           // Columns and rows.
    Vec2 PlaceOf(int page) const; // The offset from the first page, in pages, y down.
    Vec2 PageSize() const { return glm::max(m_Content->Size(), Vec2(1)); }
    int NearestPage() const;
    void LookAt(Vec2 offset);
    void SlideToPage();
    void DropDrag();

    Ref<RectTransform> m_Content; // Its children are the pages, in their order.
    int m_CurrentPage = 0;
    int m_Columns = 0;                  // 0: all pages in one row. 1: one below the other.
    float m_Elasticity = 0.1f;          // The smoothing time of settling, in seconds.
    float m_PagingTimeThreshold = 0.3f; // In seconds: a shorter drag is a flick.
    bool m_Interactible = true;

    Vec2 m_Offset{0, 0}; // The view's offset from the current page, in pages, y down.
    Tweening m_Settling;
    std::optional<int> m_Pointer; // The dragging pointer.
    Vec2 m_Grip{0, 0};
    double m_DraggingStartTime = 0;
};
