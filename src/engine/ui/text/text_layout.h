// Text shaping and layout: fallback fonts, bidi and line breaking.
#pragma once

#include "engine/ui/text/font.h"
#include "engine/ui/text/text_markup.h"

struct TextMeasure
{
    float Size = 32;       // The size of characters whose style sets none.
    float Shrink = 1;      // Scales all sizes down, for texts that must fit.
    float Width = 0;       // The wrap width; 0: break only at line feeds.
    float LineSpacing = 1; // A factor on the font's line height.
};

struct TextLine
{
    std::size_t Begin = 0, End = 0; // Its characters, with trailing spaces but without a line feed.
    float Width = 0;                // Without those spaces.
    float Baseline = 0;             // Below the top of the text.
    float Top = 0, Height = 0;
    bool RightToLeft = false;
    bool CutsWord = false; // At its end: the word was longer than the line.
};

struct PlacedGlyph
{
    const FontFace* Face = nullptr; // Null for an inline sprite.
    std::uint32_t Index = 0;
    std::size_t Character = 0; // The first character that it represents.
    float Size = 0;
    float X = 0, Y = 0; // The pen position, from the line's left end on its baseline; y up.
    float Advance = 0;
};

// A character's position in its line, from the line's left end. Letters that share a glyph share its width.
struct PlacedCharacter
{
    float Left = 0, Right = 0;
    bool RightToLeft = false;
    float Begin() const { return RightToLeft ? Right : Left; }
    float End() const { return RightToLeft ? Left : Right; }
};

// Whether it is a combining mark or joiner, so that no caret comes before it.
bool IsMark(char32_t character);

// A text is shaped once; measuring it in other sizes and widths is cheap.
class ShapedText
{
public:
    ShapedText(StyledText text, Asset<Font> font, bool bold);

    const TextStyle& StyleAt(std::size_t character) const { return m_Text.Styles[m_Text.StyleOf[character]]; }

    std::vector<TextLine> BreakLines(const TextMeasure& measure) const;
    std::vector<PlacedGlyph> PlaceLine(const TextLine& line, const TextMeasure& measure) const; // From left to right.
    std::vector<PlacedCharacter> PlaceCharacters(const TextLine& line, const TextMeasure& measure) const;

    // A copy truncated with an ellipsis on each line that is too wide and on the last line that fits. Null if all of it
    // fits.
    std::shared_ptr<ShapedText> Shorten(const std::vector<TextLine>& lines, const TextMeasure& measure,
                                        Vec2 room) const;

    static bool Wrapped(const std::vector<TextLine>& lines); // Whether any line wraps.
    static Vec2 SizeOf(const std::vector<TextLine>& lines);

    // An inline sprite's rectangle, from the line's left end on its baseline.
    Rect PictureArea(const PlacedGlyph& picture, const TextMeasure& measure) const;

private:
    static constexpr float PictureHeight = 1.15f; // The height of inline sprites, in ems.
    struct Glyph                                  // In ems.
    {
        const FontFace* Face;
        std::uint32_t Index;
        std::size_t Character;
        float OffsetX, OffsetY, Advance;
    };
    struct Paragraph
    {
        std::size_t Begin, End;
        bool RightToLeft;
    };

    struct Run // Characters of one direction.
    {
        std::size_t Begin, End;
        int Level;
    };

    void ChooseFaces();
    void FindDirections();
    void Shape();
    void ShapeRun(std::size_t begin, std::size_t end, std::uint32_t script);
    std::vector<Run> Runs(const TextLine& line) const; // From left to right.
    float StartOf(const TextLine& line, const TextMeasure& measure) const;
    std::size_t EndOfShown(std::size_t begin, std::size_t end) const;
    float SizeAt(std::size_t character, const TextMeasure& measure) const;
    std::size_t FindLineEnd(std::size_t begin, std::size_t end, float limit, const TextMeasure& measure) const;
    std::size_t CutWord(std::size_t begin, std::size_t maximum, std::size_t end) const;
    TextLine MeasureLine(std::size_t begin, std::size_t end, const TextMeasure& measure) const;
    float EllipsisWidth() const;
    bool StartsGlyph(std::size_t character) const;
    bool IsBlank(std::size_t character) const;

    StyledText m_Text;
    Asset<Font> m_Font;
    bool m_Bold;
    const FontFace* m_Main = nullptr;
    float m_LineHeight = 0; // At least.
    std::vector<Paragraph> m_Paragraphs;
    std::vector<Glyph> m_Glyphs; // In the order of their characters.

    // One per character:
    std::vector<const FontFace*> m_Faces;
    std::vector<std::uint8_t> m_Levels; // Bidi levels; odd is right to left.
    std::vector<bool> m_Breaks;         // Whether a line may break after it.
    // The advance of all its glyphs; 0 for a character merged into an earlier glyph.
    std::vector<float> m_Advances;
    std::vector<std::uint32_t> m_FirstGlyph;
};
