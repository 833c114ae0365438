/*
 * Lays out shaped text in a rectangle, then answers questions about it: carets, hits, selections,
 * scrolling and links. The constructor settles the font size first, then breaks and perhaps
 * shortens the text, and aligns the lines last. Positions count from the rectangle's lower left
 * corner with y up, while the lines are stored from top to bottom. Queries place a line's
 * characters anew with the settled measure, and their indices refer to the text after any
 * shortening.
 */
#include "engine/ui/text/text_block.h"

#include <algorithm>
#include <cmath>

TextBlock::TextBlock(std::shared_ptr<const ShapedText> text, const TextFlow& flow, Vec2 room)
    : m_Text(std::move(text)), m_Room(room), m_Measure(flow.MeasureFor(room.x))
{
    if (flow.BestFit && !Fits())
        Shrink(flow.SmallestSize);
    std::vector<TextLine> lines = m_Text->BreakLines(m_Measure);
    if (flow.Overflow == TextOverflow::Ellipsis)
        if (auto shortened = m_Text->Shorten(lines, m_Measure, room)) {
            m_Text = std::move(shortened);
            lines = m_Text->BreakLines(m_Measure);
        }

    Vec2 size = ShapedText::SizeOf(lines);
    if (ShapedText::Wrapped(lines))
        size.x = room.x; // It fills the width, though no line may reach both sides.
    const Vec2 aligned = PointOf(flow.Align);
    // Negative when the text is larger than the room: 140 wide in 100, centred, it starts at -20
    // and spills over both sides.
    const Vec2 corner = (room - size) * aligned;
    for (const TextLine& line : lines) {
        // Right-to-left text is aligned to the right side of its block.
        const float inBlock = line.RightToLeft && aligned.x == 0 ? 1 : aligned.x;
        m_Lines.push_back({line, {corner.x + (size.x - line.Width) * inBlock, corner.y + size.y - line.Baseline}});
    }
}

bool TextBlock::Fits() const
{
    const std::vector<TextLine> lines = m_Text->BreakLines(m_Measure);
    const Vec2 size = ShapedText::SizeOf(lines);
    return size.x <= m_Room.x && size.y <= m_Room.y &&
           std::none_of(lines.begin(), lines.end(), [](const TextLine& line) { return line.CutsWord; });
}

void TextBlock::Shrink(float smallest)
{
    // Halves the range of factors until the sizes are within 0.25 of each other: from 40 with a
    // smallest size of 10, it tries 25 first. The smallest size is used even if the text does not
    // fit at it.
    float tooLarge = 1, fitting = std::min(smallest / m_Measure.Size, 1.0f);
    while ((tooLarge - fitting) * m_Measure.Size > 0.25f) {
        m_Measure.Shrink = (tooLarge + fitting) / 2;
        (Fits() ? fitting : tooLarge) = m_Measure.Shrink;
    }
    // The last factor tried may have been too large.
    m_Measure.Shrink = fitting;
}

const TextBlock::Line& TextBlock::LineOf(std::size_t character) const
{
    // The search starts at the second line, so the first is the fallback and must exist. A
    // character between one line's end and the next one's beginning belongs to the upper line.
    const auto next =
        std::find_if(m_Lines.begin() + 1, m_Lines.end(), [&](const Line& line) { return line.Begin > character; });
    return *std::prev(next);
}

Rect TextBlock::Across(const Line& line, float left, float right) const
{
    // Top and Baseline count down from the top of the block. With that at 100, Top 20, Height 20
    // and Baseline 36, Start.y is 64 and the box begins at 60.
    return {{line.Start.x + left, line.Start.y + line.Baseline - line.Top - line.Height}, {right - left, line.Height}};
}

Rect TextBlock::CaretAt(std::size_t character) const
{
    if (m_Lines.empty())
        return {};
    const Line& line = LineOf(character);
    const std::vector<PlacedCharacter> places = m_Text->PlaceCharacters(line, m_Measure);
    if (places.empty())
        return Across(line, 0, 0);
    const std::size_t at = character - line.Begin;
    // Past the line's last character, the caret stands behind it.
    const float x = at < places.size() ? places[at].Begin() : places.back().End();
    return Across(line, x, x);
}

std::size_t TextBlock::CharacterAt(Vec2 point) const
{
    if (m_Lines.empty())
        return 0;
    // The first line whose bottom is not above the point. The last line is left out of the search
    // and serves for points below them all.
    const auto line = std::find_if(m_Lines.begin(), m_Lines.end() - 1,
                                   [&](const Line& each) { return Across(each, 0, 0).Min.y <= point.y; });
    const float x = point.x - line->Start.x;
    const std::vector<PlacedCharacter> places = m_Text->PlaceCharacters(*line, m_Measure);
    const auto distance = [&](const PlacedCharacter& place) {
        return std::max({place.Left - x, x - place.Right, 0.0f});
    };
    const auto nearest = std::min_element(places.begin(), places.end(),
                                          [&](const auto& a, const auto& b) { return distance(a) < distance(b); });
    if (nearest == places.end())
        return line->Begin;
    // A point nearer to a character's end goes behind it: between 10 and 20, x = 17 gives the next
    // index.
    const bool behind = std::abs(nearest->End() - x) < std::abs(nearest->Begin() - x);
    return line->Begin + static_cast<std::size_t>(nearest - places.begin()) + (behind ? 1 : 0);
}

std::vector<Rect> TextBlock::AreasOf(std::size_t begin, std::size_t end) const
{
    std::vector<Rect> areas;
    for (const Line& line : m_Lines) {
        const std::vector<PlacedCharacter> places = m_Text->PlaceCharacters(line, m_Measure);
        // The range is cut to each line, so characters that belong to no line get no area.
        for (std::size_t i = std::max(begin, line.Begin); i < std::min(end, line.End); ++i)
            areas.push_back(Across(line, places[i - line.Begin].Left, places[i - line.Begin].Right));
    }
    return areas;
}

Vec2 TextBlock::ScrollTo(std::size_t character, Vec2 from) const
{
    if (m_Lines.empty())
        return {0, 0};
    Vec2 low = m_Lines.back().Start, high = m_Lines.front().Start;
    low.y = Across(m_Lines.back(), 0, 0).Min.y;
    high.y = Across(m_Lines.front(), 0, 0).Max().y;
    for (const Line& line : m_Lines) {
        low.x = std::min(low.x, line.Start.x);
        high.x = std::max(high.x, line.Start.x + line.Width);
    }
    // A text that overflows the rectangle keeps filling it; one that fits stays where it is.
    const Rect caret = CaretAt(character);
    Vec2 scroll{0, 0};
    for (int i = 0; i < 2; ++i) {
        if (caret.Size[i] > m_Room[i])
            continue;
        // For text from 0 to 250 in a room of 100, this allows scrolling from -150 to 0.
        if (high[i] - low[i] > m_Room[i])
            scroll[i] = std::clamp(from[i], m_Room[i] - high[i], -low[i]);
        // Moves only as far as the caret needs: with the caret at 180 in that example, 0 becomes
        // -80, while -100 stays.
        scroll[i] = std::max(std::min(scroll[i], m_Room[i] - caret.Max()[i]), -caret.Min[i]);
    }
    return scroll;
}

std::string TextBlock::LinkAt(Vec2 point) const
{
    for (const Line& line : m_Lines) {
        if (!Across(line, 0, line.Width).Contains(point))
            continue;
        // Places are in the order of the characters, so counting along gives the index for the
        // style.
        std::size_t character = line.Begin;
        for (const PlacedCharacter& placed : m_Text->PlaceCharacters(line, m_Measure)) {
            if (Across(line, placed.Left, placed.Right).Contains(point))
                return m_Text->StyleAt(character).Link;
            ++character;
        }
    }
    return {};
}
