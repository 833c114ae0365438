// A text label.
#pragma once

#include "engine/ui/graphic.h"
#include "engine/ui/text/text_block.h"

class Label final : public Graphic
{
public:
    static void Describe(auto& type)
    {
        Graphic::Describe(type);
        type.Property("Text", &Label::Text, &Label::Text);
        type.Property("Font", &Label::Font, &Label::Font);
        type.Field("Bold", &Label::m_Bold);
        type.Property("Markup", &Label::Markup, &Label::Markup);
        type.Property("Size", &Label::Size, &Label::Size);
        type.Property("LineSpacing", &Label::LineSpacing, &Label::LineSpacing);
        type.Property("Wrap", &Label::Wrap, &Label::Wrap);
        type.Property("Align", &Label::Align, &Label::Align);
        type.Property("Overflow", &Label::Overflow, &Label::Overflow);
        type.Property("BestFit", &Label::BestFit, &Label::BestFit);
        type.Property("SmallestSize", &Label::SmallestSize, &Label::SmallestSize);
        type.Field("Outline", &Label::m_Outline);
        type.Field("OutlineTint", &Label::m_OutlineTint);
    }

    const std::string& Text() const { return m_Text; }
    void Text(std::string text) { Reshape(m_Text, std::move(text)); }
    const Asset<::Font>& Font() const { return m_Font; } // Null: the font of TextDefaults.
    void Font(Asset<::Font> font) { Reshape(m_Font, std::move(font)); }
    bool Markup() const { return m_Markup; } // Whether tags in the text change its look; see text_markup.h.
    void Markup(bool markup) { Reshape(m_Markup, markup); }

    // See TextFlow.
    float Size() const { return m_Flow.Size; }
    void Size(float size) { Reflow(m_Flow.Size, size); }
    float LineSpacing() const { return m_Flow.LineSpacing; }
    void LineSpacing(float spacing) { Reflow(m_Flow.LineSpacing, spacing); }
    bool Wrap() const { return m_Flow.Wrap; }
    void Wrap(bool wrap) { Reflow(m_Flow.Wrap, wrap); }
    Alignment Align() const { return m_Flow.Align; }
    void Align(Alignment align) { Reflow(m_Flow.Align, align); }
    TextOverflow Overflow() const { return m_Flow.Overflow; }
    void Overflow(TextOverflow overflow) { Reflow(m_Flow.Overflow, overflow); }
    bool BestFit() const { return m_Flow.BestFit; }
    void BestFit(bool fit) { Reflow(m_Flow.BestFit, fit); }
    float SmallestSize() const { return m_Flow.SmallestSize; }
    void SmallestSize(float size) { Reflow(m_Flow.SmallestSize, size); }

    // The laid-out text, up to date.
    const TextBlock& Block() const;

    // Scrolls a text that is larger than its rectangle, as an input field does to keep the caret visible.
    Vec2 Scroll() const { return m_Scroll; }
    void Scroll(Vec2 scroll);

    void Build(GraphicMesh& mesh) override;
    Asset<Texture> Shown() const override { return m_Shown; }
    bool SnapsToPixels() const override { return true; }
    Vec2 PreferredSize(float width) const override;
    void OnFieldChanged() override;

private:
    template <class T> void Reshape(T& field, T value)
    {
        if (field == value)
            return;
        field = std::move(value);
        OnFieldChanged();
    }
    template <class T> void Reflow(T& field, T value)
    {
        if (field == value)
            return;
        field = value;
        m_Block.reset();
        PreferredSizeChanged();
    }
    const std::shared_ptr<const ShapedText>& Shaped() const;
    bool BuildWith(class FontAtlas& atlas, GraphicMesh& mesh) const;

    std::string m_Text;
    Asset<::Font> m_Font;
    bool m_Bold = false;
    bool m_Markup = true;
    TextFlow m_Flow;
    Vec2 m_Scroll{0, 0};
    float m_Outline = 0; // The outline width in canvas units: keeps text readable on a busy background.
    Color m_OutlineTint{0, 0, 0, 0.8f};

    mutable std::shared_ptr<const ShapedText> m_Shaped; // Cached until text or font change.
    mutable std::optional<TextBlock> m_Block;           // Cached until anything but colours changes.
    Asset<Texture> m_Shown;
};

// These skip an unset reference, so that code needs no null checks for optional parts.
void SetText(const Ref<Label>& label, std::string_view text);
template <class Number>
requires std::is_arithmetic_v<Number>
void SetText(const Ref<Label>& label, Number number)
{
    if constexpr (std::is_floating_point_v<Number>)
        SetText(label, Numbers::ToText(number));
    else
        SetText(label, std::to_string(number));
}
