// What a canvas caches for one rectangle, with dirty flags, so that a rebuild visits only what changed.
#pragma once

#include "engine/core/math.h"
#include "engine/core/ref.h"

#include <array>
#include <optional>
#include <vector>

class Canvas;
class Control;
class FitToContent;
class Graphic;
class Group;
class Layout;
class LayoutItem;
class Mask;
class RectTransform;

// The size request of a rectangle to the layout around it.
struct SizeRequest
{
    Vec2 Min{0, 0};
    Vec2 Preferred{0, 0};
    Vec2 Flexible{0, 0}; // Its share of the leftover space.
};

// The render state that children inherit.
struct CanvasLook
{
    Mat4 ToCanvas{1};
    Color Tint;        // Multiplies with every colour,
    bool Gray = false; // after desaturation.
    bool Hits = true;
    bool Interactable = true;
    // The visual scale of pressed controls. Hit testing ignores it.
    float Shrink = 1;
    Vec2 Shift{0, 0};
    std::optional<Rect> Clip; // In canvas units.
};

// The pointers are valid from the refresh at the beginning of a rebuild to its end.
struct CanvasNode
{
    explicit CanvasNode(RectTransform& transform) : Transform(transform) {}

    RectTransform& Transform; // Owns this node.
    Ref<Canvas> On;           // Null while it isn't on a canvas.
    CanvasNode* Parent = nullptr;
    std::vector<CanvasNode*> Children; // The running ones, in tree order.

    std::vector<Graphic*> Graphics;
    const Layout* Arranges = nullptr;
    const LayoutItem* Item = nullptr;
    const FitToContent* Fits = nullptr;
    const Mask* Masks = nullptr;
    const Group* Groups = nullptr;
    const Control* Controls = nullptr;

    bool PartsDirty = true;    // Dirty flags: the components above,
    bool ChildrenDirty = true; // and the children.
    bool LayoutMarked = false; // Queued for the canvas's layout pass,
    bool LookMarked = false;   // and for its mesh update.
    bool Rearrange = true;     // The children are to be placed even if the size stays.
    bool Placing = false;      // The layout is moving the object, not the game.

    CanvasLook Look;

    // Whether the parent's layout places it.
    bool Arranged() const;

    // Its size request for a given width; 0 is unconstrained.
    SizeRequest RequestedSize(float width = 0);
    void InvalidateSizes() { m_Measured = {}; }

    void PlaceByAnchors();
    // Called by a layout: the area in the parent's own units.
    void PlaceAt(const Rect& area);
    void Place(Vec2 pivot, Vec2 size);
    void Move(Vec2 pivot);

    void Unlink();

    // Inherits the parent's render state.
    void Inherit();

private:
    void PlaceChildren();

    struct Measured
    {
        float Width;
        Vec2 Content;
    };
    std::array<std::optional<Measured>, 2> m_Measured; // Cached measures: unconstrained, and for the last width.
};
