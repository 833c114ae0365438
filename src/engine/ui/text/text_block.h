// A text in its rectangle: how large its characters are, where its lines lie, and where a caret stands in them.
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
    float Size = 32; // Of characters without a size of their own.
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
    const ShapedText& Text() const { return *m_Text; } // Shorter than what was given when an ellipsis ends it.
    const TextMeasure& Measure() const { return m_Measure; }

    // All places are measured from the rectangle's lower left corner.
    struct Line : TextLine
    {
        Vec2 Start{0, 0}; // The left end of its baseline.
    };
    const std::vector<Line>& Lines() const { return m_Lines; }

    // The line at which a caret before the character stands, without a width.
    Rect CaretAt(std::size_t character) const;
    std::size_t CharacterAt(Vec2 point) const; // The one that a caret at this point stands before.
    std::vector<Rect> AreasOf(std::size_t begin, std::size_t end) const;
    std::string LinkAt(Vec2 point) const; // Empty where there is none.
    // How far the text has to be moved so that this caret is in sight: as little as possible from where it is.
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
