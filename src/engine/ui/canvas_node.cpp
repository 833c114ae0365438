#include "engine/ui/canvas_node.h"

#include "engine/core/guard.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls/control.h"
#include "engine/ui/group.h"
#include "engine/ui/layout/layout.h"
#include "engine/ui/mask.h"

#include <glm/common.hpp>

bool CanvasNode::Arranged() const { return Parent && Parent->Arranges && !(Item && Item->Ignore); }

SizeRequest CanvasNode::RequestedSize(float width)
{
    std::optional<Measured>& measured = m_Measured[width > 0];
    if (!measured || measured->Width != width) {
        Vec2 content = Arranges ? Arranges->Measure(*this, width) : Vec2(-1);
        for (const Graphic* graphic : Graphics)
            Guard(*graphic, [&] { content = glm::max(content, graphic->PreferredSize(width)); });
        measured = Measured{width, content};
    }

    const Vec2 content = measured->Content;
    SizeRequest wish;
    for (int axis = 0; axis < 2; ++axis) {
        const bool ownSize = content[axis] < 0;
        wish.Preferred[axis] = ownSize ? Transform.SizeDelta()[axis] : content[axis];
        // Only the width of a text shrinks when space is short: it wraps.
        wish.Min[axis] = axis == 0 && !ownSize && !Arranges ? 0 : wish.Preferred[axis];
        if (!Item)
            continue;
        if (Item->Preferred[axis] >= 0)
            wish.Preferred[axis] = wish.Min[axis] = Item->Preferred[axis];
        if (Item->Min[axis] >= 0)
            wish.Min[axis] = Item->Min[axis];
        wish.Preferred[axis] = std::max(wish.Preferred[axis], wish.Min[axis]);
        wish.Flexible[axis] = Item->Flexible[axis];
    }
    return wish;
}

void CanvasNode::PlaceByAnchors()
{
    const Rect& parent = Parent->Transform.Area();
    Vec2 size = parent.Size * (Transform.AnchorMax() - Transform.AnchorMin()) + Transform.SizeDelta();
    if (Fits && Fits->Width)
        size.x = RequestedSize().Preferred.x;
    if (Fits && Fits->Height)
        size.y = RequestedSize(size.x).Preferred.y;
    Place(Transform.PlaceIn(parent), size);
}

void CanvasNode::PlaceAt(const Rect& area) { Place(area.Min + area.Size * Transform.Pivot(), area.Size); }

void CanvasNode::Place(Vec2 pivot, Vec2 size)
{
    size = glm::max(size, Vec2(0));
    const Rect area{-Transform.Pivot() * size, size};
    Move(pivot);
    if (area != Transform.m_Area) {
        Transform.m_Area = area;
        Rearrange = true;
        for (Graphic* graphic : Graphics)
            graphic->LookChanged();
        if (Masks)
            Transform.LookChanged();
    }
    if (Rearrange)
        PlaceChildren();
}

void CanvasNode::Move(Vec2 pivot)
{
    Placing = true;
    Transform.Object().Position(Vec3(pivot, Transform.Object().Position().z));
    Placing = false;
}

void CanvasNode::PlaceChildren()
{
    Rearrange = false;
    if (Arranges)
        Arranges->Arrange(*this);
    for (CanvasNode* child : Children)
        if (!child->Arranged())
            child->PlaceByAnchors();
}

void CanvasNode::Unlink()
{
    Parent = nullptr;
    On = nullptr;
    LayoutMarked = LookMarked = false;
}

void CanvasNode::Inherit()
{
    const SceneObject& object = Transform.Object();
    Look = Parent ? Parent->Look : CanvasLook{};
    if (Parent) {
        if (object.Rotation() == Quat(1, 0, 0, 0) && object.Scale() == Vec3(1))
            Look.ToCanvas[3] = Look.ToCanvas * Vec4(object.Position(), 1);
        else
            Look.ToCanvas = Look.ToCanvas * Compose(object.Position(), object.Rotation(), object.Scale());
    }
    if (Groups) {
        Look.Tint.A *= Groups->Alpha();
        Look.Hits = Look.Hits && Groups->Hits();
        Look.Interactable = Look.Interactable && Groups->Interactable();
    }
    if (Controls) {
        if (!Look.Gray && !(Look.Interactable && Controls->Interactable())) {
            Look.Gray = true;
            Look.Tint = Look.Tint * Controls->DisabledTint();
        }
        Look.Tint = Look.Tint * Controls->ShownTint();
        const float scale = Controls->ShownScale();
        const Vec2 middle(Look.ToCanvas * Vec4(Transform.Area().Center(), 0, 1));
        Look.Shift += middle * (Look.Shrink * (1 - scale));
        Look.Shrink *= scale;
    }
    if (Masks) {
        const Rect shown = Transform.Area().BoundsIn(Look.ToCanvas);
        Look.Clip = Look.Clip ? Look.Clip->Intersection(shown) : shown;
    }
}
