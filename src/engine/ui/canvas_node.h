// What a canvas keeps about one rectangle, so that a rebuild goes straight to what changed.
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

// What a rectangle would like to measure, for the layout around it.
struct SizeWish
{
    Vec2 Min{0, 0};
    Vec2 Preferred{0, 0};
    Vec2 Flexible{0, 0}; // Its share of what room is left.
};

// What all below an object inherits.
struct CanvasLook
{
    Mat4 ToCanvas{1};
    Color Tint;        // Multiplies with every colour,
    bool Gray = false; // after it has lost its hue.
    bool Hits = true;
    bool Interactable = true;
    // How pressed controls shrink on the canvas. Where they are hit, nothing changes.
    float Shrink = 1;
    Vec2 Shift{0, 0};
    std::optional<Rect> Clip; // In canvas units.
};

// The pointers hold from the refresh at the beginning of a rebuild to its end.
struct CanvasNode
{
    explicit CanvasNode(RectTransform& transform) : Transform(transform) {}

    RectTransform& Transform; // Owns this node.
    Ref<Canvas> On;           // None while it doesn't hang on a canvas.
    CanvasNode* Parent = nullptr;
    std::vector<CanvasNode*> Children; // Running ones, in the order of the tree.

    std::vector<Graphic*> Graphics;
    const Layout* Arranges = nullptr;
    const LayoutItem* Item = nullptr;
    const FitToContent* Fits = nullptr;
    const Mask* Masks = nullptr;
    const Group* Groups = nullptr;
    const Control* Controls = nullptr;

    bool PartsStale = true;    // The components above are to be looked up anew,
    bool ChildrenStale = true; // and so are the children.
    bool LayoutMarked = false; // It stands in its canvas's list of what to lay out,
    bool LookMarked = false;   // and in the one of what to show anew.
    bool Rearrange = true;     // The children are to be placed even if the size stays.
    bool Placing = false;      // The layout is moving the object, not the game.

    CanvasLook Look;

    // Whether the parent's layout places it.
    bool Arranged() const;

    // Given the width that it will get, or 0 while that is free.
    SizeWish Wants(float width = 0);
    void ForgetSizes() { m_Measured = {}; }

    void PlaceByAnchors();
    // By a layout: the area in the parent's own units.
    void PlaceAt(const Rect& area);
    void Place(Vec2 pivot, Vec2 size);
    void Move(Vec2 pivot);

    void Unlink();

    // Takes over what the parent hands down.
    void Inherit();

private:
    void PlaceChildren();

    struct Measured
    {
        float Width;
        Vec2 Content;
    };
    std::array<std::optional<Measured>, 2> m_Measured; // While the width is free, and for the last one given.
};
