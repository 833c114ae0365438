// The root of a tree of UI objects: the whole screen, or a panel in the world.
#pragma once

#include "engine/core/world.h"
#include "engine/ui/canvas_mesh.h"
#include "engine/ui/rect_transform.h"

class Canvas final : public Drawable
{
public:
    static void Describe(auto& type)
    {
        type.Field("Order", &Canvas::Order);
        type.Field("InWorld", &Canvas::InWorld);
    }

    int Order = 0; // Sort order among screen canvases: the highest is in front.
    // A world-space panel of its rectangle's size, rendered by cameras; scale it down from units to metres.
    bool InWorld = false;

    // The canvas of a UI object, or null.
    static Canvas* Of(const SceneObject& object);

    // A screen of 9:16 measures 900 x 1600 units. Narrower ones keep the width, wider ones the height.
    static float PixelsPerUnit();

    // Rebuilds the dirty parts of layout and mesh. Runs once a frame.
    void Rebuild();
    void RebuildLayout();

    // Hit test: the frontmost graphic at this point of the canvas, or null.
    SceneObject* ObjectAt(Vec2 point) const;

    void Draw(std::vector<DrawItem>& items) override;
    std::optional<int> ScreenOrder() const override;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class RectTransform;
    friend class Graphic;

    // A canvas inside another one is an ordinary part of it.
    bool Nested() const;

    void InvalidateMesh() { m_MeshDirty = true; }
    static void MarkLayout(RectTransform& transform);
    static void MarkLook(RectTransform& transform);
    static void MarkGraphic(Graphic& graphic);
    static void Hide(Graphic& graphic);

    // Refreshes a node's cached components and children, and adds new nodes.
    void Refresh(CanvasNode& node, std::vector<CanvasNode*>& changed);
    void PlaceRoot(CanvasNode& node);
    void ShowBelow(CanvasNode& node);
    void Show(Graphic& graphic, const CanvasLook& look);
    void MergeBelow(CanvasNode& node);

    std::vector<Ref<RectTransform>> m_LayoutMarks, m_LookMarks;
    std::vector<Ref<Graphic>> m_ChangedGraphics;
    struct Resized
    {
        Ref<Graphic> Shown;
        float Scale;
    };
    std::vector<Resized> m_Resized; // Pixel-snapped graphics whose scale has changed since the last frame.
    CanvasMesh m_Mesh;
    bool m_MeshDirty = true;
    Vec2 m_Screen{0, 0}; // The screen size of the last layout.
};

// All visible canvases.
class Canvases final : public System
{
public:
    static constexpr Phase RunsIn = Phase::Layout;
    void Frame() override;

    const std::vector<Canvas*>& All() const { return m_All; }

private:
    friend class Canvas;
    std::vector<Canvas*> m_All; // They unregister themselves.
};
