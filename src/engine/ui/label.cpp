#include "engine/ui/label.h"

#include "engine/ui/canvas.h"
#include "engine/ui/font_atlas.h"

#include <cmath>

static const RegisterComponent<Label> registered("Label");

void SetText(const Ref<Label>& label, std::string_view text)
{
    if (Label* target = label.Get())
        target->Text(std::string(text));
}

void Label::Text(std::string text)
{
    if (text == m_Text)
        return;
    m_Text = std::move(text);
    OnFieldChanged();
}

void Label::Font(Asset<::Font> font)
{
    m_Font = std::move(font);
    OnFieldChanged();
}

void Label::Size(float size)
{
    m_Size = size;
    m_Layout.reset();
    PreferredSizeChanged();
}

void Label::Align(Alignment align)
{
    m_Align = align;
    LookChanged();
}

void Label::OnFieldChanged()
{
    m_Shaped.reset();
    m_Layout.reset();
    PreferredSizeChanged();
}

const ShapedText& Label::Shaped() const
{
    if (!m_Shaped) {
        const Asset<::Font>& font = m_Font ? m_Font : TextDefaults::Get().Font;
        m_Shaped.emplace(m_Markup ? ReadMarkup(m_Text) : WithoutMarkup(m_Text), font.get(), m_Bold);
    }
    return *m_Shaped;
}

TextMeasure Label::Measure(float width) const { return {m_Size, 1, m_Wrap ? width : 0, m_LineSpacing}; }

Vec2 Label::PreferredSize(float width) const { return ShapedText::SizeOf(Shaped().BreakLines(Measure(width))); }

bool Label::Fits(const TextMeasure& measure, Vec2 room) const
{
    const std::vector<TextLine> lines = Shaped().BreakLines(measure);
    const Vec2 size = ShapedText::SizeOf(lines);
    return size.x <= room.x && size.y <= room.y &&
           std::none_of(lines.begin(), lines.end(), [](const TextLine& line) { return line.CutsWord; });
}

void Label::LayOut(Vec2 room)
{
    if (m_Layout && m_Layout->Room == room)
        return;
    m_Layout.emplace(Layout{room, Measure(room.x), std::nullopt, {}});
    TextMeasure& measure = m_Layout->Measure;
    if (m_BestFit && !Fits(measure, room)) {
        float tooLarge = 1, fitting = std::min(m_SmallestSize / m_Size, 1.0f);
        while ((tooLarge - fitting) * m_Size > 0.25f) {
            measure.Shrink = (tooLarge + fitting) / 2;
            (Fits(measure, room) ? fitting : tooLarge) = measure.Shrink;
        }
        measure.Shrink = fitting;
    }
    m_Layout->Lines = Shaped().BreakLines(measure);
    if (m_Overflow == TextOverflow::Ellipsis)
        if (auto shortened = Shaped().Shorten(m_Layout->Lines, measure, room)) {
            const Asset<::Font>& font = m_Font ? m_Font : TextDefaults::Get().Font;
            m_Layout->Shortened.emplace(std::move(*shortened), font.get(), m_Bold);
            m_Layout->Lines = m_Layout->Shortened->BreakLines(measure);
        }
}

void Label::Build(GraphicMesh& mesh)
{
    LayOut(Transform().Size());
    const std::size_t vertices = mesh.Vertices.size(), indices = mesh.Indices.size();
    std::shared_ptr<FontAtlas> atlas = FontAtlas::Current();
    if (!BuildWith(*atlas, mesh)) { // It is full.
        mesh.Vertices.resize(vertices);
        mesh.Indices.resize(indices);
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
    const Vec2 low = glm::max(area.Min, clip->Min), high = glm::min(area.Max(), clip->Max());
    if (low.x >= high.x || low.y >= high.y)
        return;
    const Vec2 scale = uv.Size / area.Size;
    const Vec2 cut{low.x - area.Min.x, area.Max().y - high.y}; // The texture's v points down.
    mesh.AddQuad({low, high - low}, {uv.Min + cut * scale, (high - low) * scale}, color);
}

} // namespace

bool Label::BuildWith(FontAtlas& atlas, GraphicMesh& mesh) const
{
    const ShapedText& shaped = m_Layout->Shortened ? *m_Layout->Shortened : Shaped();
    const std::vector<TextLine>& lines = m_Layout->Lines;
    const TextMeasure& measure = m_Layout->Measure;
    const Rect area = Transform().Area();
    Vec2 size = ShapedText::SizeOf(lines);
    if (ShapedText::Wrapped(lines))
        size.x = area.Size.x; // It fills the width, though no line may reach both sides.
    const std::optional<Rect> clip = m_Overflow == TextOverflow::Clip ? std::optional(area) : std::nullopt;
    const Vec2 aligned = PointOf(m_Align);
    const Vec2 block = area.Min + (area.Size - size) * aligned;
    const float top = block.y + size.y;
    const float pixels = Canvas::PixelsPerUnit();

    // All outlines first: none may cover the letter beside it.
    for (const bool outline : {true, false}) {
        if (outline && m_Outline <= 0)
            continue;
        for (const TextLine& line : lines) {
            // What is written from right to left ends at the right side of its block.
            const float inBlock = line.RightToLeft && aligned.x == 0 ? 1 : aligned.x;
            const float left = block.x + (size.x - line.Width) * inBlock;
            const float baseline = std::round((top - line.Baseline) * pixels);
            for (const PlacedGlyph& glyph : shaped.PlaceLine(line, measure)) {
                const TextStyle& style = shaped.StyleAt(glyph.Character);
                std::optional<FontAtlas::Spot> spot;
                Vec2 pen{(left + glyph.X) * pixels, baseline + glyph.Y * pixels};
                Color color = style.Tint ? style.Tint->WithAlpha(style.Tint->A * Tint().A) : Tint();
                if (glyph.Face) {
                    // In steps that the atlas can keep apart.
                    pen = {std::floor(pen.x * 4 + 0.5f) / 4, std::round(pen.y)};
                    spot = atlas.Place({glyph.Face, glyph.Index, glyph.Size * pixels, outline ? m_Outline * pixels : 0},
                                       pen.x);
                    pen.x = std::floor(pen.x);
                    if (outline)
                        color = m_OutlineTint.WithAlpha(m_OutlineTint.A * color.A);
                } else if (!outline) {
                    const Rect picture = shaped.PictureArea(glyph, measure);
                    spot = atlas.Place(style.Inline, static_cast<int>(std::round(picture.Size.y * pixels)));
                    pen.y = std::round(baseline + picture.Min.y * pixels);
                    pen.x = std::round(pen.x);
                    color = Color{1, 1, 1, Tint().A};
                } else {
                    continue;
                }
                if (!spot)
                    return false;
                if (spot->Size.x > 0)
                    AddClipped(mesh, {(pen + spot->Min) / pixels, spot->Size / pixels}, spot->UV, color, clip);
            }
        }
    }
    return true;
}
