// Shows text.
#pragma once

#include "engine/ui/alignment.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text_layout.h"

// What happens to a text that is too long for its rectangle.
enum class TextOverflow
{
    Show,
    Clip,
    Ellipsis
};
inline EnumNames Names(TextOverflow) { return {"Show", "Clip", "Ellipsis"}; }

class Label final : public Graphic
{
public:
    static void Describe(auto& type)
    {
        Graphic::Describe(type);
        type.Property("Text", &Label::Text, &Label::Text);
        type.Property("Font", &Label::Font, &Label::Font);
        type.Property("Size", &Label::Size, &Label::Size);
        type.Property("Align", &Label::Align, &Label::Align);
        type.Field("Bold", &Label::m_Bold);
        type.Field("Wrap", &Label::m_Wrap);
        type.Field("BestFit", &Label::m_BestFit);
        type.Field("SmallestSize", &Label::m_SmallestSize);
        type.Field("Overflow", &Label::m_Overflow);
        type.Field("LineSpacing", &Label::m_LineSpacing);
        type.Field("Markup", &Label::m_Markup);
        type.Field("Outline", &Label::m_Outline);
        type.Field("OutlineTint", &Label::m_OutlineTint);
    }

    const std::string& Text() const { return m_Text; }
    void Text(std::string text);
    const Asset<::Font>& Font() const { return m_Font; }
    void Font(Asset<::Font> font);
    float Size() const { return m_Size; } // In canvas units, for characters without a size tag.
    void Size(float size);
    Alignment Align() const { return m_Align; }
    void Align(Alignment align);

    void Build(GraphicMesh& mesh) override;
    Asset<Texture> Shown() const override { return m_Shown; }
    bool StandsOnPixels() const override { return true; }
    Vec2 PreferredSize(float width) const override;
    void OnFieldChanged() override;

private:
    const ShapedText& Shaped() const;
    TextMeasure Measure(float width) const;
    void LayOut(Vec2 room);
    bool Fits(const TextMeasure& measure, Vec2 room) const;
    bool BuildWith(class FontAtlas& atlas, GraphicMesh& mesh) const;

    std::string m_Text;
    Asset<::Font> m_Font; // None: the one that TextDefaults name.
    float m_Size = 32;
    Alignment m_Align = Alignment::Center;
    bool m_Bold = false;
    bool m_Wrap = true;
    bool m_BestFit = false; // Shrinks the text until it fits, down to the smallest size.
    float m_SmallestSize = 14;
    TextOverflow m_Overflow = TextOverflow::Show;
    float m_LineSpacing = 1;
    bool m_Markup = true;
    float m_Outline = 0; // Its width in canvas units: keeps text readable on a busy picture.
    Color m_OutlineTint{0, 0, 0, 0.8f};

    mutable std::optional<ShapedText> m_Shaped; // Until text or font change.
    struct Layout
    {
        Vec2 Room;
        TextMeasure Measure;
        std::optional<ShapedText> Shortened; // Ends with an ellipsis.
        std::vector<TextLine> Lines;
    };
    std::optional<Layout> m_Layout; // Until anything but colours changes.
    Asset<Texture> m_Shown;
};

// These skip an unset reference, so that code needs no tests around optional parts.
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
