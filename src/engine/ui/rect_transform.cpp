#include "engine/ui/rect_transform.h"

#include "base/strings.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_node.h"

#include <glm/common.hpp>

REGISTER_COMPONENT(RectTransform, "Rect");

RectTransform::RectTransform() : m_Node(std::make_unique<CanvasNode>(*this)) {}
RectTransform::~RectTransform() = default;

RectTransform* RectTransform::Of(const SceneObject& object)
{
    return static_cast<RectTransform*>(object.Get(ComponentType::Of<RectTransform>()));
}

RectTransform& RectTransform::Ensure(SceneObject& object)
{
    RectTransform* own = Of(object);
    return own ? *own : object.Add<RectTransform>();
}

void RectTransform::AnchorMin(Vec2 anchor)
{
    if (std::exchange(m_AnchorMin, anchor) != anchor)
        LayoutChanged();
}

void RectTransform::AnchorMax(Vec2 anchor)
{
    if (std::exchange(m_AnchorMax, anchor) != anchor)
        LayoutChanged();
}

void RectTransform::Pivot(Vec2 pivot)
{
    if (std::exchange(m_Pivot, pivot) != pivot)
        LayoutChanged();
}

void RectTransform::SizeDelta(Vec2 size)
{
    if (std::exchange(m_SizeDelta, size) != size)
        LayoutChanged();
}

// Takes effect immediately where nothing but the position depends on it.
void RectTransform::AnchoredPosition(Vec2 position)
{
    if (std::exchange(m_AnchoredPosition, position) == position)
        return;
    const CanvasNode* parent = m_Node->Parent;
    if (!parent || parent->PartsDirty || m_Node->PartsDirty)
        LayoutChanged();
    else if (!m_Node->Arranged())
        m_Node->Move(PlaceIn(parent->Transform.m_Area));
}

void RectTransform::AnchorPreset(std::string preset)
{
    m_AnchorPreset = std::move(preset);
    if (m_AnchorPreset.empty())
        return;
    Vec2 point(0.5f);
    glm::bvec2 stretched(false);
    bool wide = true;
    for (const std::string_view word : Strings::Split(m_AnchorPreset, ' ')) {
        if (word == "stretch") {
            stretched = {true, true};
            continue;
        }
        if (word == "left" || word == "right" || word == "high") {
            point.x = word == "left" ? 0 : word == "right" ? 1 : 0.5f;
            wide = false;
        } else if (word == "top" || word == "bottom" || word == "wide") {
            point.y = word == "top" ? 1 : word == "bottom" ? 0 : 0.5f;
        } else if (word != "center") {
            throw std::invalid_argument("'" + m_AnchorPreset + "' names no anchor");
        }
        if (stretched.x && stretched.y)
            stretched = {wide, !wide};
    }
    m_Pivot = point;
    for (int axis = 0; axis < 2; ++axis) {
        m_AnchorMin[axis] = stretched[axis] ? 0 : point[axis];
        m_AnchorMax[axis] = stretched[axis] ? 1 : point[axis];
        if (stretched[axis])
            m_SizeDelta[axis] = m_AnchoredPosition[axis] = 0;
    }
    LayoutChanged();
}

Vec4 RectTransform::Margin() const
{
    const Vec2 low = m_AnchoredPosition - m_SizeDelta * m_Pivot;
    const Vec2 high = low + m_SizeDelta;
    const bool wide = m_AnchorMin.x != m_AnchorMax.x, tall = m_AnchorMin.y != m_AnchorMax.y;
    return {wide ? low.x : 0, tall ? -high.y : 0, wide ? -high.x : 0, tall ? low.y : 0};
}

void RectTransform::Margin(Vec4 margin)
{
    const Vec2 low(margin.x, margin.w), high(-margin.z, -margin.y);
    for (int axis = 0; axis < 2; ++axis)
        if (m_AnchorMin[axis] != m_AnchorMax[axis]) {
            m_SizeDelta[axis] = high[axis] - low[axis];
            m_AnchoredPosition[axis] = low[axis] + m_SizeDelta[axis] * m_Pivot[axis];
        }
    LayoutChanged();
}

Vec2 RectTransform::PlaceIn(const Rect& parentArea) const
{
    return parentArea.Min + parentArea.Size * glm::mix(m_AnchorMin, m_AnchorMax, m_Pivot) + m_AnchoredPosition;
}

void RectTransform::RebuildNow()
{
    // A newly activated object isn't on its canvas yet, but an ancestor is.
    for (const SceneObject* object = &Object(); object; object = object->Parent())
        if (Canvas* canvas = Canvas::Of(*object))
            return canvas->RebuildLayout();
}

void RectTransform::LayoutChanged() { Canvas::MarkLayout(*this); }
void RectTransform::LookChanged() { Canvas::MarkLook(*this); }

void RectTransform::PartsChanged()
{
    m_Node->PartsDirty = true;
    LayoutChanged();
}

void RectTransform::ChildrenChanged()
{
    m_Node->ChildrenDirty = true;
    LayoutChanged();
}

// Life cycle

void RectTransform::OnCreate() { m_LastPosition = Object().Position(); }

void RectTransform::OnEnable()
{
    SceneObject* around = Object().Parent();
    if (!around)
        return;
    RectTransform* parent = Of(*around);
    if (!parent && around->GetInParents<Canvas>()) { // An object without a RectTransform only groups others.
        parent = &around->Add<RectTransform>();
        parent->AnchorPreset("stretch");
    }
    if (parent)
        parent->ChildrenChanged();
}

void RectTransform::OnDisable()
{
    if (m_Node->Parent)
        m_Node->Parent->Transform.ChildrenChanged();
    Canvas* canvas = m_Node->On.Get();
    // Only this component is being removed: the object's other graphics stop showing.
    if (canvas && Object().ActiveInTree())
        canvas->InvalidateMesh();
    m_Node->Unlink();
    for (std::size_t i = 0; i < Object().ChildCount(); ++i)
        if (RectTransform* child = Of(Object().Child(i)))
            child->m_Node->Unlink();
}

void RectTransform::OnMoved()
{
    const Vec2 position = Object().Position();
    if (position != m_LastPosition && !m_Node->Placing && Object().Parent())
        if (const RectTransform* parent = Of(*Object().Parent()))
            m_AnchoredPosition += position - PlaceIn(parent->m_Area);
    m_LastPosition = position;
    if (m_Node->Parent) // The canvas's own position doesn't affect its content.
        LookChanged();
}

void RectTransform::OnReordered()
{
    for (Canvas* canvas : {m_Node->On.Get(), Object().GetInParents<Canvas>()})
        if (canvas)
            canvas->InvalidateMesh();
    if (m_Node->Parent)
        m_Node->Parent->Transform.ChildrenChanged();
    m_Node->Unlink();
    if (!Running())
        return;
    OnEnable();
    // A canvas is set up again: it may have become nested or stopped being so.
    if (Canvas* canvas = Object().Get<Canvas>(); canvas && canvas->Running()) {
        canvas->OnDisable();
        canvas->OnEnable();
    }
}
