// The UI system: rectangles on a canvas, their graphics, and their input handling.
#pragma once

#include "engine/core/scene_object.h"

struct CanvasNode;

// A UI object's rectangle within its parent's. Canvas units: x right, y up. In templates it is called Rect.
class RectTransform final : public Component
{
public:
    static void Describe(auto& type)
    {
        // The preset comes first, so that a copy ends with the anchors that the original has by now.
        type.Property("anchor", &RectTransform::AnchorPreset, &RectTransform::AnchorPreset);
        type.Property("anchorMin", &RectTransform::AnchorMin, &RectTransform::AnchorMin);
        type.Property("anchorMax", &RectTransform::AnchorMax, &RectTransform::AnchorMax);
        type.Property("pivot", &RectTransform::Pivot, &RectTransform::Pivot);
        type.Property("position", &RectTransform::AnchoredPosition, &RectTransform::AnchoredPosition);
        type.Property("size", &RectTransform::SizeDelta, &RectTransform::SizeDelta);
        type.Property("margin", &RectTransform::Margin, &RectTransform::Margin);
    }

    RectTransform();
    ~RectTransform() override;

    // The object's RectTransform, or null.
    static RectTransform* Of(const SceneObject& object);
    // The same, but adds one if it is missing.
    static RectTransform& Ensure(SceneObject& object);

    // The anchors are points of the parent's rectangle, from 0, 0 at the lower left to 1, 1 at the upper right. Where
    // they differ, the object stretches with its parent.
    Vec2 AnchorMin() const { return m_AnchorMin; }
    void AnchorMin(Vec2 anchor);
    Vec2 AnchorMax() const { return m_AnchorMax; }
    void AnchorMax(Vec2 anchor);
    // The point of its rectangle about which it is positioned, rotated and scaled.
    Vec2 Pivot() const { return m_Pivot; }
    void Pivot(Vec2 pivot);
    // The pivot's offset from the matching point between the anchors.
    Vec2 AnchoredPosition() const { return m_AnchoredPosition; }
    void AnchoredPosition(Vec2 position);
    Vec2 SizeDelta() const { return m_SizeDelta; } // The size minus the distance between the anchors.
    void SizeDelta(Vec2 size);

    // For content: both anchors and the pivot in one word. "center", "top", "bottom left" and so on stick to that point
    // of the parent; "stretch" fills it; "stretch top" (bottom, left, right) fills that edge, "stretch wide" and
    // "stretch high" a band through the middle. Stretched sides begin without a margin.
    const std::string& AnchorPreset() const { return m_AnchorPreset; }
    void AnchorPreset(std::string preset);
    // For stretched rectangles: each side's inset from the anchors: left, top, right, bottom.
    Vec4 Margin() const;
    void Margin(Vec4 margin);

    // The rectangle as the layout made it, around the pivot, in the object's own units. Up to date after a rebuild.
    const Rect& Area() const { return m_Area; }
    Vec2 Size() const { return m_Area.Size; }

    // Forces a layout pass on this canvas, for code that needs sizes before the frame's own.
    void RebuildNow();

    // Dirty flags, set by the object's other components. They propagate to the layout around it.
    void LayoutChanged(); // The preferred size, or how the children are laid out.
    void LookChanged();   // What the children inherit: alpha, clipping.
    void PartsChanged();  // A component was added, removed or changed.

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnMoved() override;
    void OnReordered() override;

private:
    friend class Canvas;
    friend struct CanvasNode;

    Vec2 PlaceIn(const Rect& parentArea) const;
    void ChildrenChanged();

    Vec2 m_AnchorMin{0.5f, 0.5f};
    Vec2 m_AnchorMax{0.5f, 0.5f};
    Vec2 m_Pivot{0.5f, 0.5f};
    Vec2 m_AnchoredPosition{0, 0};
    Vec2 m_SizeDelta{100, 100};
    std::string m_AnchorPreset;
    Rect m_Area;
    Vec2 m_LastPosition{0, 0}; // The object's position after the last move.
    std::unique_ptr<CanvasNode> m_Node;
};
