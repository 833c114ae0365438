// Pages side by side, or one below the other, of which one fills the view. The player drags from one to the next; a
// quick flick is enough.
#pragma once

#include "engine/animation/tween.h"
#include "engine/ui/controls/scrollable.h"
#include "engine/ui/rect_transform.h"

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
        type.Field("Vertical", &PagedRect::m_Vertical);
        type.Field("PagingTimeThreshold", &PagedRect::m_PagingTimeThreshold);
        type.Property("Interactible", &PagedRect::interactible, &PagedRect::interactible);
        type.Field("OnPageChanged", &PagedRect::onPageChanged);
        type.Field("OnPageDragged", &PagedRect::onPageDragged);
        type.Field("OnValueChanged", &PagedRect::onValueChanged);
        type.Method("Show", &PagedRect::Show);
    }

    RectTransform* currentPage() const; // None when there are no pages.
    void currentPage(const RectTransform& page);
    void Show(int page);
    bool IsInPage(int page) const { return currentPage() && page == m_CurrentPage; }
    bool isMoving() const { return !m_Pointer && m_Settling.Running(); }

    bool interactible() const { return m_Interactible; }
    void interactible(bool interactible); // Off: only code changes the page.

    float normalizedPosition() const; // Of the view: 0 on the first page, 1 on the last.

    Event<int> onPageChanged;
    Event<int> onPageDragged;    // As well, when a quick drag across the pages' axis has changed the page.
    Event<float> onValueChanged; // With normalizedPosition(), whenever the content is placed.

    bool MovesAlong(int axis) const override { return m_Interactible && axis == Axis(); }

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDisable() override;
    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;
    void DragEnd(PointerEvent& event) override;

private:
    int Axis() const { return m_Vertical ? 1 : 0; }
    int Count() const { return static_cast<int>(m_Content->Object().ChildCount()); }
    float PageSize() const { return m_Content->Size()[Axis()]; }
    float Along(Vec2 point) const { return m_Vertical ? point.y : -point.x; } // The way to the next page.
    void LookAt(float offset);
    void Settle();
    void DropDrag();

    Ref<RectTransform> m_Content; // Its children are the pages, in their order.
    int m_CurrentPage = 0;
    bool m_Vertical = false;
    float m_PagingTimeThreshold = 0.3f; // In seconds: a shorter drag is a flick.
    bool m_Interactible = true;

    float m_Offset = 0; // From the current page to what is seen, in the direction of the next one.
    Tweening m_Settling;
    std::optional<int> m_Pointer; // Which one drags.
    float m_Grip = 0;
    double m_DraggingStartTime = 0;
};
