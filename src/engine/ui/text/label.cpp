/*
 * Turns a label's text into quads, by way of two cached stages: the shaped text and the block laid
 * out from it. A change of text or font drops both, a change of flow only the block, and scrolling
 * neither, because the offset is added when the mesh is built. Building works in screen pixels,
 * takes its images from the shared FontAtlas and converts back to canvas units.
 */
#include "engine/ui/text/label.h"

#include "engine/ui/text/font_atlas.h"

#include <cmath>
#include <glm/common.hpp>

REGISTER_COMPONENT(Label, "Label");

void SetText(const Ref<Label>& label, std::string_view text)
{
    if (Label* target = label.Get())
        target->Text(std::string(text));
}

void Label::OnFieldChanged()
{
    m_Shaped.reset();
    m_Block.reset();
    PreferredSizeChanged();
}

void Label::Scroll(Vec2 scroll)
{
    if (std::exchange(m_Scroll, scroll) != scroll)
        LookChanged();
}

// A block shares this text but replaces only its own pointer when it shortens it, so
// PreferredSize() still measures the full text.
const std::shared_ptr<const ShapedText>& Label::Shaped() const
{
    if (!m_Shaped)
        m_Shaped = std::make_shared<ShapedText>(m_Markup ? ReadMarkup(m_Text) : WithoutMarkup(m_Text),
                                                m_Font ? m_Font : TextDefaults::Get().Font, m_Bold);
    return m_Shaped;
}

Vec2 Label::PreferredSize(float width) const
{
    return ShapedText::SizeOf(Shaped()->BreakLines(m_Flow.MeasureFor(width)));
}

// A resize is noticed here, by comparing the room. The reference holds until the block is next
// dropped or rebuilt.
const TextBlock& Label::Block() const
{
    const Vec2 room = Transform().Size();
    if (!m_Block || m_Block->Room() != room)
        m_Block.emplace(Shaped(), m_Flow, room);
    return *m_Block;
}

void Label::Build(GraphicMesh& mesh)
{
    std::shared_ptr<FontAtlas> atlas = FontAtlas::Current();
    if (!BuildWith(*atlas, mesh)) { // The atlas is full.
        // The quads so far point into the old texture, and a mesh is shown with one texture, so
        // all are made again.
        mesh = {};
        atlas = FontAtlas::StartNew();
        BuildWith(*atlas, mesh);
    }
    m_Shown = atlas->Shown();
}

namespace {

// Adds the part of a quad that lies inside the clip, if there is one.
void AddClipped(GraphicMesh& mesh, const Rect& area, const Rect& uv, const Color& color,
                const std::optional<Rect>& clip)
{
    if (!clip) {
        mesh.AddQuad(area, uv, color);
        return;
    }
    const Rect shown = area.Intersection(*clip);
    if (shown.Empty())
        return;
    // If 40 units show 0.04 of the texture and the clip hides the left 10, the UV area starts 0.01
    // further right and is 0.03 wide.
    const Vec2 scale = uv.Size / area.Size;
    const Vec2 cut{shown.Min.x - area.Min.x, area.Max().y - shown.Max().y}; // The texture's v points down.
    mesh.AddQuad(shown, {uv.Min + cut * scale, shown.Size * scale}, color);
}

} // namespace

// False when the atlas has no room left.
bool Label::BuildWith(FontAtlas& atlas, GraphicMesh& mesh) const
{
    const TextBlock& block = Block();
    const ShapedText& text = block.Text();
    const Rect area = Transform().Area();
    const std::optional<Rect> clip = m_Flow.Overflow == TextOverflow::Clip ? std::optional(area) : std::nullopt;
    const float pixels = PixelsPerUnit();
    // An empty spot, as for a space, adds no quad but counts as success; only a missing spot ends
    // the build.
    const auto add = [&](const std::optional<FontAtlas::Spot>& spot, Vec2 pen, const Color& color) {
        if (spot && spot->Size.x > 0)
            AddClipped(mesh, {(pen + spot->Min) / pixels, spot->Size / pixels}, spot->UV, color, clip);
        return spot.has_value();
    };

    // All outlines first: none may cover the letter beside it.
    for (const bool outline : {true, false}) {
        if (outline && m_Outline <= 0)
            continue;
        for (const TextBlock::Line& line : block.Lines()) {
            const Vec2 start = (area.Min + m_Scroll + line.Start) * pixels;
            for (const PlacedGlyph& glyph : text.PlaceLine(line, block.Measure())) {
                const TextStyle& style = text.StyleAt(glyph.Character);
                if (glyph.Face) {
                    const float x = start.x + glyph.X * pixels;
                    // The glyph's image already contains the fraction of x, so the pen is floored:
                    // 10.6 gives 10. The line's height is rounded by itself, so that its glyphs
                    // share one row of pixels.
                    const Vec2 pen{std::floor(x), std::round(start.y) + std::round(glyph.Y * pixels)};
                    // The label's alpha is multiplied in, so that letters with their own colour
                    // fade along with the label.
                    Color color = style.Tint ? style.Tint->WithAlpha(style.Tint->A * Tint().A) : Tint();
                    if (outline)
                        color = m_OutlineTint.WithAlpha(m_OutlineTint.A * color.A);
                    const float grown = outline ? m_Outline * pixels : 0;
                    if (!add(atlas.Place({glyph.Face, glyph.Index, glyph.Size * pixels, grown}, x), pen, color))
                        return false;
                } else if (!outline) {
                    // A glyph without a face is an inline sprite: it has no outline, keeps its own
                    // colours and takes only the label's alpha.
                    const Rect picture = text.PictureArea(glyph, block.Measure());
                    const auto spot = atlas.Place(style.Inline, static_cast<int>(std::round(picture.Size.y * pixels)));
                    if (!add(spot, glm::round(start + picture.Min * pixels), {1, 1, 1, Tint().A}))
                        return false;
                }
            }
        }
    }
    return true;
}
