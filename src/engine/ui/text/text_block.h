// A text laid out in its rectangle: its font size, line positions and caret positions.
#pragma once

#include "engine/ui/layout/alignment.h"
#include "engine/ui/text/text_layout.h"

// What happens to a text that is too long for its rectangle.
enum class TextOverflow
{
    Show,
    Clip,
    Ellipsis
};
inline EnumNames Names(TextOverflow) { return {"Show", "Clip", "Ellipsis"}; }

struct TextFlow
{
    float Size = 32; // The size of characters without a size tag.
    float LineSpacing = 1;
    bool Wrap = true;
    Alignment Align = Alignment::Center;
    TextOverflow Overflow = TextOverflow::Show;
    bool BestFit = false; // Shrinks the text until it fits, down to the smallest size.
    float SmallestSize = 14;

    TextMeasure MeasureFor(float width) const { return {Size, 1, Wrap ? width : 0, LineSpacing}; }
};

class TextBlock
{
public:
    TextBlock(std::shared_ptr<const ShapedText> text, const TextFlow& flow, Vec2 room);

    Vec2 Room() const { return m_Room; }
    const ShapedText& Text() const { return *m_Text; } // Shorter than the input when it is truncated with an ellipsis.
    const TextMeasure& Measure() const { return m_Measure; }

    // All positions are relative to the rectangle's lower left corner.
    struct Line : TextLine
    {
        Vec2 Start{0, 0}; // The left end of its baseline.
    };
    const std::vector<Line>& Lines() const { return m_Lines; }

    // The zero-width rectangle of a caret before the character.
    Rect CaretAt(std::size_t character) const;
    std::size_t CharacterAt(Vec2 point) const; // The caret index for this point.
    std::vector<Rect> AreasOf(std::size_t begin, std::size_t end) const;
    std::string LinkAt(Vec2 point) const; // Empty where there is none.
    // The scroll offset that makes this caret visible, as close as possible to the current one.
    Vec2 ScrollTo(std::size_t character, Vec2 from) const;
    bool IsRightToLeft(std::size_t character) const { return !m_Lines.empty() && LineOf(character).RightToLeft; }

private:
    void Shrink(float smallest);
    bool Fits() const;
    const Line& LineOf(std::size_t character) const;
    Rect Across(const Line& line, float left, float right) const;

    std::shared_ptr<const ShapedText> m_Text;
    Vec2 m_Room;
    TextMeasure m_Measure;
    std::vector<Line> m_Lines;
};
