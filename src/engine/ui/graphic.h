// Base of everything that shows on a canvas: images, texts and whatever a feature draws itself.
#pragma once

#include "engine/graphics/drawing.h"
#include "engine/ui/rect_part.h"

class Canvas;

// The triangles of one graphic, in its object's own units.
struct GraphicMesh
{
    std::vector<Vertex> Vertices;
    std::vector<std::uint32_t> Indices;

    // A rectangle with the part of the texture that it shows.
    void AddQuad(const Rect& area, const Rect& uv, const Color& color);
};

class Graphic : public RectPart
{
public:
    static void Describe(auto& type)
    {
        type.Property("Tint", &Graphic::Tint, &Graphic::Tint);
        type.Property("Gray", &Graphic::Gray, &Graphic::Gray);
        type.Field("Hits", &Graphic::m_Hits);
    }

    Color Tint() const { return m_Tint; }
    void Tint(const Color& tint);

    bool Gray() const { return m_Gray; } // Desaturated, like a disabled control.
    void Gray(bool gray);

    // Whether it takes part in hit testing.
    bool Hits() const { return m_Hits; }
    void Hits(bool hits) { m_Hits = hits; }
    virtual bool HitsAt(Vec2 point) const; // In its object's own units.

    // The canvas calls these when the graphic is dirty, and caches the result.
    virtual void Build(GraphicMesh& mesh) = 0;
    virtual Asset<Texture> Shown() const { return nullptr; } // Null: a solid colour.
    virtual bool Additive() const { return false; }          // Whether it uses additive blending.

    // Whether it is snapped to pixels, as text is, and would blur between them.
    virtual bool SnapsToPixels() const { return false; }

    // The preferred size for layouts, given a width to fill (0: unconstrained). Below 0 means no preference: its
    // rectangle's size is used.
    virtual Vec2 PreferredSize(float /*width*/) const { return {-1, -1}; }

    void OnDisable() override;
    void OnFieldChanged() override;

protected:
    float PixelsPerUnit() const { return m_BuiltFor; } // The object's scale, for pixel snapping.

    void LookChanged();          // Marks the mesh dirty.
    void PreferredSizeChanged(); // Marks the layout dirty as well.

private:
    friend class Canvas;
    friend class CanvasMesh;
    friend struct CanvasNode;
    void Join(CanvasNode& node) override;

    Color m_Tint;
    bool m_Gray = false;
    bool m_Hits = true;

    // Cached by the canvas.
    Ref<Canvas> m_ShownOn;
    GraphicMesh m_Mesh;
    Asset<Texture> m_Texture;
    bool m_Dirty = true;
    float m_BuiltFor = 0;   // Pixels per unit.
    float m_Scale = 1;      // Its object's scale on the canvas now,
    float m_BuiltScale = 1; // and when it was built.
    std::uint32_t m_Slot = 0;
    std::uint32_t m_VertexCapacity = 0, m_IndexCapacity = 0;
};
