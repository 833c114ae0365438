/*
 * Gives drawable UI its quads and its change tracking. Setters report only real differences, and
 * the dirty flag keeps a graphic that is already marked from being marked again.
 */
#include "engine/ui/graphic.h"

#include "engine/ui/canvas.h"
#include "engine/ui/canvas_node.h"

void GraphicMesh::AddQuad(const Rect& area, const Rect& uv, const Color& color)
{
    // Indices count from the vertices already there, so quads can share a mesh: after one quad,
    // the next uses 4, 5, 6 and 4, 6, 7.
    const auto first = static_cast<std::uint32_t>(Vertices.size());
    const std::uint32_t packed = PackColor(color);
    const Vec2 low = area.Min, high = area.Max(), uvLow = uv.Min, uvHigh = uv.Max(); // The texture's v points down.
    // The lower corners take the larger v, which keeps the picture upright.
    Vertices.push_back({{low.x, low.y, 0}, {0, 0, -1}, {uvLow.x, uvHigh.y}, packed});
    Vertices.push_back({{low.x, high.y, 0}, {0, 0, -1}, {uvLow.x, uvLow.y}, packed});
    Vertices.push_back({{high.x, high.y, 0}, {0, 0, -1}, {uvHigh.x, uvLow.y}, packed});
    Vertices.push_back({{high.x, low.y, 0}, {0, 0, -1}, {uvHigh.x, uvHigh.y}, packed});
    for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3})
        Indices.push_back(first + corner);
}

void Graphic::Tint(const Color& tint)
{
    if (std::exchange(m_Tint, tint) != tint)
        LookChanged();
}

void Graphic::Gray(bool gray)
{
    if (std::exchange(m_Gray, gray) != gray)
        LookChanged();
}

void Graphic::OnDisable()
{
    RectPart::OnDisable();
    Canvas::Hide(*this);
}

void Graphic::OnFieldChanged() { LookChanged(); }

void Graphic::LookChanged()
{
    if (m_Dirty)
        return;
    m_Dirty = true;
    Canvas::MarkGraphic(*this);
}

// The layout is told even if the mesh was already dirty, as the early return only leaves
// LookChanged.
void Graphic::PreferredSizeChanged()
{
    LookChanged();
    if (RectTransform* transform = RectTransform::Of(Object()))
        transform->LayoutChanged();
}

void Graphic::Join(CanvasNode& node) { node.Graphics.push_back(this); }

bool Graphic::HitsAt(Vec2 point) const { return Transform().Area().Contains(point); }
