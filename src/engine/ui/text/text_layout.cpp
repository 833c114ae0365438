/*
 * Turns the tables that shaping filled in (advances, break flags, bidi levels, first glyphs) into
 * lines and positions for a given measure. BreakLines cuts the paragraphs into lines; PlaceLine
 * and PlaceCharacters then take such a line with the same measure and walk its runs from left to
 * right, while Shorten builds a new text from the characters that fit. Advances are stored in ems
 * and multiplied by SizeAt, so another size or width needs no new shaping.
 */
#include "engine/ui/text/text_layout.h"

#include "engine/ui/text/text_breaks.h"

#include <algorithm>
#include <hb.h>
#include <limits>

namespace {

constexpr char32_t Ellipsis = U'\u2026';

} // namespace

// A style's own size wins over the measure's, and Shrink scales both: with Size 32 and Shrink 0.5,
// an unstyled character gets 16 and one of size 20 gets 10.
float ShapedText::SizeAt(std::size_t character, const TextMeasure& measure) const
{
    const float size = StyleAt(character).Size;
    return (size > 0 ? size : measure.Size) * measure.Shrink;
}

// In ems of the main face, so the caller has to scale it by a character's size.
float ShapedText::EllipsisWidth() const
{
    hb_codepoint_t glyph = 0;
    hb_font_get_nominal_glyph(m_Main->Shaper(), Ellipsis, &glyph);
    return static_cast<float>(hb_font_get_glyph_h_advance(m_Main->Shaper(), glyph)) / m_Main->UnitsPerEm();
}

// False for characters that belong to the previous glyph: combining marks and ligature parts.
bool ShapedText::StartsGlyph(std::size_t character) const
{
    // m_FirstGlyph has one entry more than there are characters, which keeps character + 1 in
    // range for the last one. Equal neighbours mean that the character has no glyph of its own.
    return character == m_Text.Characters.size() || m_FirstGlyph[character] < m_FirstGlyph[character + 1];
}

// Only these two kinds of space may hang over the wrap width and are left out of a line's width.
bool ShapedText::IsBlank(std::size_t character) const
{
    const char32_t c = m_Text.Characters[character];
    return c == U' ' || c == U'\u3000';
}

std::vector<TextLine> ShapedText::BreakLines(const TextMeasure& measure) const
{
    std::vector<TextLine> lines;
    // Without a face the tables are empty, and MeasureLine would dereference null.
    if (!m_Main)
        return lines;
    // The 0.01 absorbs rounding, so that a text laid out at exactly its own width stays on one
    // line.
    const float limit = measure.Width > 0 ? measure.Width + 0.01f : std::numeric_limits<float>::max();
    float top = 0;
    for (const Paragraph& paragraph : m_Paragraphs) {
        std::size_t begin = paragraph.Begin;
        // The body runs at least once, so an empty paragraph still gives a line and takes up
        // height.
        do {
            const std::size_t end = FindLineEnd(begin, paragraph.End, limit, measure);
            TextLine line = MeasureLine(begin, end, measure);
            // The first condition also guards the index: in an empty paragraph at the start of the
            // text, end - 1 would wrap around.
            line.CutsWord = end < paragraph.End && !m_Breaks[end - 1];
            line.RightToLeft = paragraph.RightToLeft;
            line.Top = top;
            line.Baseline += top;
            // Height covers only ascent and descent; the step to the next line grows to the font's
            // line height if that is larger. With ascent plus descent 1 and line height 1.2, a
            // line of size 30 moves the next one down by 36 at spacing 1.
            top += line.Height * std::max(m_LineHeight / (m_Main->Ascent() + m_Main->Descent()), 1.0f) *
                   measure.LineSpacing;
            lines.push_back(line);
            begin = end;
        } while (begin < paragraph.End);
    }
    return lines;
}

// Greedy: takes characters until one passes the limit, then goes back to the latest break. With a
// limit of 100 and "ab cd" at 30 per character, "c" reaches 120, so the line ends after the space,
// at 3.
std::size_t ShapedText::FindLineEnd(std::size_t begin, std::size_t end, float limit, const TextMeasure& measure) const
{
    float width = 0;
    std::size_t lastBreak = begin;
    for (std::size_t i = begin; i < end; ++i) {
        width += m_Advances[i] * SizeAt(i, measure);
        // The first character is accepted however wide it is; otherwise the line could be empty
        // and BreakLines would not advance. Overflowing spaces don't end a line either, they hang
        // over its edge.
        if (width > limit && i > begin && !IsBlank(i))
            return lastBreak > begin ? lastBreak : CutWord(begin, i, end);
        if (m_Breaks[i])
            lastBreak = i + 1;
    }
    return end;
}

// Where to split a word that is longer than a line: after at most that many characters, but never inside a cluster.
std::size_t ShapedText::CutWord(std::size_t begin, std::size_t maximum, std::size_t end) const
{
    const auto mayPart = [&](std::size_t at) { return StartsGlyph(at) && MaySplitWord(m_Text.Characters, at); };
    // Searches backwards for the longest piece that fits, and stops above begin so that the piece
    // isn't empty.
    for (std::size_t at = maximum; at > begin; --at)
        if (mayPart(at))
            return at;
    // No permitted place fits, so the line overflows up to the next one or to the end of the
    // paragraph.
    while (maximum < end && !mayPart(maximum))
        ++maximum;
    return maximum;
}

TextLine ShapedText::MeasureLine(std::size_t begin, std::size_t end, const TextMeasure& measure) const
{
    TextLine line;
    line.Begin = begin;
    line.End = end;
    const std::size_t endOfShown = EndOfShown(begin, end);
    // An empty line has no character to take a size from and uses the measure's. Otherwise the
    // largest character decides, trailing spaces included.
    float size = begin == end ? measure.Size * measure.Shrink : 0;
    for (std::size_t i = begin; i < end; ++i) {
        if (i < endOfShown)
            line.Width += m_Advances[i] * SizeAt(i, measure);
        size = std::max(size, SizeAt(i, measure));
    }
    line.Baseline = size * m_Main->Ascent();
    line.Height = size * (m_Main->Ascent() + m_Main->Descent());
    return line;
}

std::shared_ptr<ShapedText> ShapedText::Shorten(const std::vector<TextLine>& lines, const TextMeasure& measure,
                                                Vec2 room) const
{
    std::size_t shown = 0; // At least one line, however little room there is.
    while (shown < lines.size() && (shown == 0 || lines[shown].Top + lines[shown].Height <= room.y))
        ++shown;
    const bool moreFollows = shown < lines.size();
    // Null tells the caller to keep using this text.
    if (!moreFollows && SizeOf(lines).x <= room.x)
        return nullptr;

    StyledText shortened;
    // The whole style table is copied, so the indexes in StyleOf stay valid for the copy.
    shortened.Styles = m_Text.Styles;
    for (std::size_t i = 0; i < shown; ++i) {
        const TextLine& line = lines[i];
        // The last shown line gets its dots even if it is narrow, because text below it is
        // dropped.
        const bool cut = line.Width > room.x || (moreFollows && i + 1 == shown);
        std::size_t end = line.End;
        if (cut) {
            const float dots = EllipsisWidth() * SizeAt(line.Begin, measure);
            float width = 0;
            end = line.Begin;
            for (std::size_t c = line.Begin; c < line.End; ++c) {
                width += m_Advances[c] * SizeAt(c, measure);
                if (width + dots > room.x)
                    break;
                // The dots follow a visible character directly and don't divide a ligature or
                // cluster. With room 100, dots 20 and characters of 30, two are kept: 60 + 20
                // fits, 90 + 20 doesn't.
                if (!IsBlank(c) && StartsGlyph(c + 1))
                    end = c + 1;
            }
        }
        for (std::size_t c = line.Begin; c < end; ++c)
            shortened.Add(m_Text.Characters[c], m_Text.StyleOf[c]);
        if (cut)
            shortened.Add(Ellipsis, end > line.Begin ? m_Text.StyleOf[end - 1] : 0);
        // Lines exclude their line feed, so it is put back here. A wrapped line gets none: the
        // copy must go through BreakLines again.
        if (i + 1 < shown && m_Text.Characters[line.End] == U'\n')
            shortened.Add(U'\n', 0);
    }
    return std::make_shared<ShapedText>(std::move(shortened), m_Font, m_Bold);
}

bool ShapedText::Wrapped(const std::vector<TextLine>& lines)
{
    // A line feed leaves a gap of one between lines: "ab\ncd" gives 0 to 2 and 3 to 5. Only
    // wrapped lines touch.
    return std::adjacent_find(lines.begin(), lines.end(), [](const TextLine& line, const TextLine& next) {
               return next.Begin == line.End;
           }) != lines.end();
}

Vec2 ShapedText::SizeOf(const std::vector<TextLine>& lines)
{
    Vec2 size{0, 0};
    for (const TextLine& line : lines)
        size = {std::max(size.x, line.Width), line.Top + line.Height};
    // The lines run downwards, so the last one sets the height.
    return size;
}

// Excludes trailing spaces.
std::size_t ShapedText::EndOfShown(std::size_t begin, std::size_t end) const
{
    while (end > begin && IsBlank(end - 1))
        --end;
    return end;
}

// Cuts the line into stretches of equal level and puts these in visual order. Within a run, Begin
// and End still count in text order, so callers walk runs of odd level backwards.
std::vector<ShapedText::Run> ShapedText::Runs(const TextLine& line) const
{
    // Trailing spaces take the paragraph's direction, whatever precedes them.
    const std::size_t endOfShown = EndOfShown(line.Begin, line.End);
    std::vector<Run> runs;
    for (std::size_t i = line.Begin; i < line.End; ++i) {
        const int level = i < endOfShown ? m_Levels[i] : line.RightToLeft;
        if (runs.empty() || runs.back().Level != level)
            runs.push_back({i, i, level});
        runs.back().End = i + 1;
    }
    // Bidi reordering: reverse every right-to-left stretch of runs, the innermost first.
    int highest = 0;
    for (const Run& run : runs)
        highest = std::max(highest, run.Level);
    // Runs A to E with levels 0 1 2 1 0 become A D C B E: level 2 reverses C alone, level 1
    // reverses B C D.
    for (int level = highest; level > 0; --level)
        for (auto begin = runs.begin(); begin != runs.end();) {
            begin = std::find_if(begin, runs.end(), [&](const Run& run) { return run.Level >= level; });
            const auto end = std::find_if(begin, runs.end(), [&](const Run& run) { return run.Level < level; });
            std::reverse(begin, end);
            begin = end;
        }
    return runs;
}

// The x of its leftmost glyph: in a right-to-left line, the trailing spaces lie outside.
float ShapedText::StartOf(const TextLine& line, const TextMeasure& measure) const
{
    float start = 0;
    if (line.RightToLeft)
        for (std::size_t i = EndOfShown(line.Begin, line.End); i < line.End; ++i)
            start -= m_Advances[i] * SizeAt(i, measure);
    return start;
}

std::vector<PlacedGlyph> ShapedText::PlaceLine(const TextLine& line, const TextMeasure& measure) const
{
    std::vector<PlacedGlyph> placed;
    float x = StartOf(line, measure);
    for (const Run& run : Runs(line)) {
        // Glyphs are stored in text order, so a run's glyphs are contiguous and end where those of
        // the next character begin.
        const std::uint32_t first = m_FirstGlyph[run.Begin], count = m_FirstGlyph[run.End] - first;
        for (std::uint32_t i = 0; i < count; ++i) {
            const Glyph& glyph = m_Glyphs[first + (run.Level % 2 != 0 ? count - 1 - i : i)];
            const float size = SizeAt(glyph.Character, measure);
            placed.push_back({glyph.Face, glyph.Index, glyph.Character, size, x + glyph.OffsetX * size,
                              glyph.OffsetY * size, glyph.Advance * size});
            x += glyph.Advance * size;
        }
    }
    return placed;
}

std::vector<PlacedCharacter> ShapedText::PlaceCharacters(const TextLine& line, const TextMeasure& measure) const
{
    // Indexed by position in the text, although the loop below fills it from left to right on
    // screen.
    std::vector<PlacedCharacter> placed(line.End - line.Begin);
    float x = StartOf(line, measure);
    for (const Run& run : Runs(line)) {
        const bool rightToLeft = run.Level % 2 != 0;
        const std::size_t count = run.End - run.Begin;
        for (std::size_t i = 0; i < count;) {
            // The next glyph's characters, which lie on this side of the run.
            std::size_t begin = rightToLeft ? run.End - 1 - i : run.Begin + i, end = begin + 1;
            while (rightToLeft && begin > run.Begin && !StartsGlyph(begin))
                --begin;
            while (!rightToLeft && end < run.End && !StartsGlyph(end))
                ++end;
            // The first character of a glyph holds its whole advance and the merged ones hold 0,
            // so it is shared out evenly: three letters in a ligature of 30 get 10 each.
            const float width = m_Advances[begin] * SizeAt(begin, measure) / static_cast<float>(end - begin);
            for (std::size_t k = 0; k < end - begin; ++k, x += width)
                placed[(rightToLeft ? end - 1 - k : begin + k) - line.Begin] = {x, x + width, rightToLeft};
            i += end - begin;
        }
    }
    return placed;
}

Rect ShapedText::PictureArea(const PlacedGlyph& glyph, const TextMeasure& measure) const
{
    // Centred on the cap height of the surrounding text, even if its own size differs.
    const float middle = m_Main->CapHeight() * measure.Size * measure.Shrink / 2;
    // The picture may reach below the baseline: with cap height 0.7 and size 40, the middle is 14
    // and the height 46, so the lower edge is at -9.
    const float height = glyph.Size * PictureHeight;
    return {{glyph.X, middle - height / 2}, {glyph.Advance, height}};
}
