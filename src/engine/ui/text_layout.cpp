/*
 * Turns styled text into glyphs once and then lays them out for whatever size and width a caller
 * measures with. The constructor picks a face, a writing direction and the allowed breaks for the
 * characters, then has HarfBuzz shape runs that agree in face, direction and script. Glyphs and
 * advances are kept in parts of the font size and in reading order, so wrapping or shrinking needs
 * no new shaping. BreakLines makes the lines; the placing methods and Shorten take those lines
 * together with the measure they were made with. Only when a line is placed are its runs put in
 * the order in which they are seen.
 */
#include "engine/ui/text_layout.h"

#include <algorithm>
#include <fribidi.h>
#include <hb.h>
#include <limits>
#include <linebreak.h>
#include <thai/thwbrk.h>

namespace {

constexpr char32_t Ellipsis = U'\u2026';
constexpr float PictureHeight = 1.15f; // Of an inline picture, in parts of the font size.

hb_script_t ScriptOf(char32_t character) { return hb_unicode_script(hb_unicode_funcs_get_default(), character); }

// Blanks, digits, punctuation and combining marks have no script of their own. Shape lets them
// join the run they stand in instead of starting a new one.
bool IsOfNoScript(hb_script_t script)
{
    return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
}

} // namespace

// Format characters count too, so that an invisible joiner gets the face of the letters it acts
// on.
bool IsMark(char32_t character)
{
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    return category == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK ||
           category == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK || category == HB_UNICODE_GENERAL_CATEGORY_FORMAT;
}

ShapedText::ShapedText(StyledText text, Asset<Font> font, bool bold)
    : m_Text(std::move(text)), m_Font(std::move(font)), m_Bold(bold)
{
    m_Main = m_Font ? m_Font->Face(m_Bold) : nullptr;
    if (!m_Main)
        return; // Without a font there is nothing to show.
    // Shape comes last because it splits the text by the faces, levels and paragraphs that the
    // steps before it fill in.
    ChooseFaces();
    FindDirections();
    FindBreaks();
    Shape();
}

void ShapedText::ChooseFaces()
{
    const std::u32string& text = m_Text.Characters;
    // The entries start as null, and those of inline pictures stay so: ShapeRun takes a null face
    // for a picture.
    m_Faces.resize(text.size());
    m_LineHeight = m_Font->LineHeight();
    for (std::size_t i = 0; i < text.size(); ++i) {
        const TextStyle& style = m_Text.Styles[m_Text.StyleOf[i]];
        if (style.Inline)
            continue;
        // Marks and blanks go with what they follow, so that it isn't shaped in pieces.
        const FontFace* before = i > 0 ? m_Faces[i - 1] : nullptr;
        // After a picture there is no face to go on with, so a blank or mark there is looked up
        // like any other character.
        if (before && (text[i] == U' ' || IsMark(text[i])) && before->Has(text[i])) {
            m_Faces[i] = before;
            continue;
        }
        const bool isBold = m_Bold || style.Bold;
        m_Faces[i] = m_Font->Face(isBold);
        // A line feed is never shaped, so it needs no fallback. If no fallback has a character
        // either, the first face stays and shows its glyph for missing characters.
        if (text[i] == U'\n' || m_Faces[i]->Has(text[i]))
            continue;
        for (const Asset<Font>& fallback : TextDefaults::Get().Fallbacks) {
            const FontFace* face = fallback ? fallback->Face(isBold) : nullptr;
            if (face && face->Has(text[i])) {
                m_Faces[i] = face;
                // Only a fallback that is really used can make the lines higher, but then it does
                // so for the whole text.
                m_LineHeight = std::max(m_LineHeight, fallback->LineHeight());
                break;
            }
        }
    }
}

void ShapedText::FindDirections()
{
    const std::u32string& text = m_Text.Characters;
    m_Levels.resize(text.size());
    // With <= an empty text, or one that ends with a line feed, still gets its last, empty
    // paragraph: "a\n" gives 0 to 1 and 2 to 2.
    for (std::size_t begin = 0; begin <= text.size();) {
        const std::size_t end = std::min(text.find(U'\n', begin), text.size());
        const std::u32string_view part = std::u32string_view(text).substr(begin, end - begin);
        Paragraph paragraph{begin, end, false};
        // No right-to-left letter or direction control lies below this. Other paragraphs skip
        // FriBidi and keep level 0, which means left to right.
        constexpr char32_t firstRightToLeft = 0x590;
        if (std::any_of(part.begin(), part.end(), [](char32_t c) { return c >= firstRightToLeft; })) {
            const auto length = static_cast<FriBidiStrIndex>(part.size());
            const std::vector<FriBidiChar> characters(part.begin(), part.end());
            std::vector<FriBidiCharType> types(part.size());
            std::vector<FriBidiBracketType> brackets(part.size());
            std::vector<FriBidiLevel> levels(part.size());
            fribidi_get_bidi_types(characters.data(), length, types.data());
            fribidi_get_bracket_types(characters.data(), length, types.data(), brackets.data());
            // Leaves the direction open: FriBidi takes it from the first letter with a strong
            // direction and writes it back here.
            FriBidiParType direction = FRIBIDI_PAR_ON;
            // Zero means failure; the levels then stay 0. FriBidi saw only this paragraph, so its
            // levels are moved to where the paragraph begins.
            if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, levels.data()))
                std::copy(levels.begin(), levels.end(), m_Levels.begin() + static_cast<std::ptrdiff_t>(begin));
            paragraph.RightToLeft = FRIBIDI_IS_RTL(direction);
        }
        m_Paragraphs.push_back(paragraph);
        begin = end + 1;
    }
}

void ShapedText::FindBreaks()
{
    // The library must be set up before its first use; the static does this once, however many
    // texts are made.
    static const bool ready = (init_linebreak(), true);
    static_cast<void>(ready);
    std::vector<utf32_t> characters(m_Text.Characters.begin(), m_Text.Characters.end());
    for (std::size_t i = 0; i < characters.size(); ++i) {
        const bool endsText = characters[i] == 0xffff; // As the library takes it.
        // Only this copy is changed. The library allows no break between a letter and a digit, so
        // a picture standing in as a letter holds on to a number.
        if (m_Text.Styles[m_Text.StyleOf[i]].Inline || endsText)
            characters[i] = U'a'; // A picture stays with the amount beside it.
    }
    // Entry i speaks of the place after character i, not before it. The methods below that read or
    // change m_Breaks count on this.
    m_Breaks.resize(characters.size());
    set_linebreaks_utf32(characters.data(), characters.size(), nullptr, m_Breaks.data());
    // Stricter than the library: Korean words stay whole, and no line begins with a small kana or a long vowel mark.
    constexpr std::u32string_view neverFirst = U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶー";
    for (std::size_t i = 0; i + 1 < characters.size(); ++i) {
        const char32_t next = characters[i + 1];
        // Both neighbours must be Hangul, so the break after a blank between two Korean words
        // remains.
        const bool korean = ScriptOf(characters[i]) == HB_SCRIPT_HANGUL && ScriptOf(next) == HB_SCRIPT_HANGUL;
        if (korean || neverFirst.find(next) != std::u32string_view::npos)
            m_Breaks[i] = LINEBREAK_NOBREAK;
    }
    // Must follow the library's pass, which fills all of m_Breaks and would overwrite the Thai
    // breaks.
    FindThaiBreaks();
}

// Thai has no blanks between words: a dictionary tells them apart.
void ShapedText::FindThaiBreaks()
{
    const auto isThai = [](char32_t character) { return ScriptOf(character) == HB_SCRIPT_THAI; };
    const std::u32string& text = m_Text.Characters;
    for (auto begin = std::find_if(text.begin(), text.end(), isThai); begin != text.end();) {
        // Loaded when the first Thai letter turns up, then kept for all texts. If it can't be
        // loaded, no breaks are added, and a Thai stretch that is too long is left to CutWord.
        static const std::unique_ptr<ThBrk, decltype(&th_brk_delete)> dictionary(th_brk_new(nullptr), th_brk_delete);
        if (!dictionary)
            return;
        const auto end = std::find_if_not(begin, text.end(), isThai);
        const std::basic_string<thwchar_t> words(begin, end);
        std::vector<int> breaks(words.size());
        const int count = th_brk_wc_find_breaks(dictionary.get(), words.c_str(), breaks.data(), breaks.size());
        // The library gives the index at which the next word begins, counted from the start of the
        // stretch, while m_Breaks wants the character before it. For a stretch at 4 and a word at
        // 3, that is 4 + 3 - 1 = 6.
        for (int i = 0; i < count; ++i)
            m_Breaks[static_cast<std::size_t>(begin - text.begin() + breaks[i] - 1)] = LINEBREAK_ALLOWBREAK;
        begin = std::find_if(end, text.end(), isThai);
    }
}

void ShapedText::Shape()
{
    const std::u32string& text = m_Text.Characters;
    for (const Paragraph& paragraph : m_Paragraphs) {
        hb_script_t script = HB_SCRIPT_COMMON;
        std::size_t begin = paragraph.Begin;
        for (std::size_t i = paragraph.Begin; i < paragraph.End; ++i) {
            const hb_script_t own = ScriptOf(text[i]);
            const bool otherScript = !IsOfNoScript(own) && !IsOfNoScript(script) && own != script;
            // A HarfBuzz buffer has one direction and one script and is shaped with one font, so a
            // change in any of them ends the run. Testing i > begin first also keeps i - 1 inside
            // the paragraph.
            if (i > begin && (otherScript || m_Faces[i] != m_Faces[i - 1] || m_Levels[i] != m_Levels[i - 1])) {
                ShapeRun(begin, i, script);
                begin = i;
            }
            // Characters before the first letter with a script join its run: in "(ab" the bracket
            // is shaped as Latin.
            if (!IsOfNoScript(own))
                script = own;
        }
        if (begin < paragraph.End)
            ShapeRun(begin, paragraph.End, script);
    }

    m_Advances.resize(text.size());
    // One entry more than there are characters, so that the glyphs of a range are always those
    // from its Begin entry up to its End entry, even at the end of the text.
    m_FirstGlyph.resize(text.size() + 1, static_cast<std::uint32_t>(m_Glyphs.size()));
    // Going backwards, the last write for a character is its first glyph. Several glyphs of one
    // character add up to its advance.
    for (std::size_t i = m_Glyphs.size(); i-- > 0;) {
        m_Advances[m_Glyphs[i].Character] += m_Glyphs[i].Advance;
        m_FirstGlyph[m_Glyphs[i].Character] = static_cast<std::uint32_t>(i);
    }
    // A character without a glyph gets the first glyph of what follows. If "fi" is one glyph and
    // "x" another, the entries for "fix" are 0, 1, 1 and 2; the equal pair tells StartsGlyph that
    // "i" belongs to the glyph before.
    for (std::size_t i = text.size(); i-- > 0;)
        m_FirstGlyph[i] = std::min(m_FirstGlyph[i], m_FirstGlyph[i + 1]);
}

void ShapedText::ShapeRun(std::size_t begin, std::size_t end, std::uint32_t script)
{
    const FontFace* face = m_Faces[begin];
    if (!face) {
        for (std::size_t i = begin; i < end; ++i) {
            const Picture& picture = *m_Text.Styles[m_Text.StyleOf[i]].Inline;
            // A picture gets its width from its proportions: 64 by 32 pixels give 2 * 1.15 = 2.3
            // font sizes. The lower bound keeps a picture without height from dividing by zero.
            const float shape = static_cast<float>(picture.Width()) / static_cast<float>(std::max(picture.Height(), 1));
            m_Glyphs.push_back({nullptr, 0, i, 0, 0, shape * PictureHeight});
        }
        return;
    }
    hb_buffer_t* buffer = hb_buffer_create();
    // Odd levels run from right to left, even ones from left to right.
    const bool rightToLeft = m_Levels[begin] % 2 != 0;
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, static_cast<hb_script_t>(script));
    // The whole text is passed, with the run as a part of it. Letters at the run's edges can thus
    // take the form that their neighbours call for, and the clusters come back as indices into the
    // whole text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(m_Text.Characters.data()),
                        static_cast<int>(m_Text.Characters.size()), static_cast<unsigned>(begin),
                        static_cast<int>(end - begin));
    hb_shape(face->Shaper(), buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    // From font units to parts of the font size: with 1000 units per em, an advance of 600 becomes
    // 0.6, which is 12 at size 20.
    const float unit = 1 / face->UnitsPerEm();
    for (unsigned i = 0; i < count; ++i) {
        // HarfBuzz returns glyphs from left to right as seen. Right-to-left runs are stored
        // backwards, in reading order, as m_FirstGlyph needs; PlaceLine turns them around again.
        const unsigned at = rightToLeft ? count - 1 - i : i;
        m_Glyphs.push_back(
            {face, infos[at].codepoint, infos[at].cluster, static_cast<float>(positions[at].x_offset) * unit,
             static_cast<float>(positions[at].y_offset) * unit, static_cast<float>(positions[at].x_advance) * unit});
    }
    hb_buffer_destroy(buffer);
}

float ShapedText::SizeAt(std::size_t character, const TextMeasure& measure) const
{
    // A style without a size takes that of the measure. Shrink applies to both: size 20 with a
    // shrink of 0.8 gives 16.
    const float size = m_Text.Styles[m_Text.StyleOf[character]].Size;
    return (size > 0 ? size : measure.Size) * measure.Shrink;
}

float ShapedText::EllipsisWidth() const
{
    // Stays 0 if the face has no ellipsis, and the width is then that of the glyph for missing
    // characters.
    hb_codepoint_t glyph = 0;
    hb_font_get_nominal_glyph(m_Main->Shaper(), Ellipsis, &glyph);
    return static_cast<float>(hb_font_get_glyph_h_advance(m_Main->Shaper(), glyph)) / m_Main->UnitsPerEm();
}

// False for what is part of the glyph before: marks, and letters joined to one.
bool ShapedText::StartsGlyph(std::size_t character) const
{
    return character == m_Text.Characters.size() || m_FirstGlyph[character] < m_FirstGlyph[character + 1];
}

bool ShapedText::IsBlank(std::size_t character) const
{
    const char32_t c = m_Text.Characters[character];
    return c == U' ' || c == U'\u3000';
}

std::vector<TextLine> ShapedText::BreakLines(const TextMeasure& measure) const
{
    std::vector<TextLine> lines;
    if (!m_Main)
        return lines;
    // A width of 0 or less means no limit. The small surplus keeps rounding from wrapping a text
    // that is given exactly its own measured width.
    const float limit = measure.Width > 0 ? measure.Width + 0.01f : std::numeric_limits<float>::max();
    float top = 0;
    for (const Paragraph& paragraph : m_Paragraphs) {
        std::size_t begin = paragraph.Begin;
        // Runs at least once, so an empty paragraph gives an empty line with a height. It ends
        // because FindLineEnd returns more than begin whenever characters are left.
        do {
            const std::size_t end = FindLineEnd(begin, paragraph.End, limit, measure);
            TextLine line = MeasureLine(begin, end, measure);
            // A line that ends where no break is allowed can only come from CutWord. The first
            // test also keeps end - 1 from being read for an empty line.
            line.CutsWord = end < paragraph.End && m_Breaks[end - 1] == LINEBREAK_NOBREAK;
            line.RightToLeft = paragraph.RightToLeft;
            line.Top = top;
            line.Baseline += top;
            top += line.Height * std::max(m_LineHeight / (m_Main->Ascent() + m_Main->Descent()), 1.0f) *
                   measure.LineSpacing;
            lines.push_back(line);
            begin = end;
        } while (begin < paragraph.End);
    }
    return lines;
}

std::size_t ShapedText::FindLineEnd(std::size_t begin, std::size_t end, float limit, const TextMeasure& measure) const
{
    float width = 0;
    std::size_t lastBreak = begin;
    for (std::size_t i = begin; i < end; ++i) {
        width += m_Advances[i] * SizeAt(i, measure);
        // Blanks may hang over the edge, and the first character always fits, so that each line
        // advances. With a limit of 50 and characters 10 wide, "abcd efgh" overflows at "e" and
        // breaks after the blank.
        if (width > limit && i > begin && !IsBlank(i))
            return lastBreak > begin ? lastBreak : CutWord(begin, i, end);
        if (m_Breaks[i] != LINEBREAK_NOBREAK)
            lastBreak = i + 1;
    }
    return end;
}

// Where a word is parted that is longer than a line: after at most so many characters, but never inside what is written
// as one.
std::size_t ShapedText::CutWord(std::size_t begin, std::size_t most, std::size_t end) const
{
    const auto mayPart = [&](std::size_t at) {
        const char32_t before = m_Text.Characters[at - 1], after = m_Text.Characters[at];
        // These vowels are written before their consonant and can't end a line. The signs tested
        // next belong to what stands before them and can't begin one.
        const bool thaiVowelBefore = before >= U'\u0e40' && before <= U'\u0e44';
        const bool thaiVowelAfter =
            (after >= U'\u0e2f' && after <= U'\u0e33') || after == U'\u0e45' || after == U'\u0e46';
        return StartsGlyph(at) && !thaiVowelBefore && !thaiVowelAfter;
    };
    for (std::size_t at = most; at > begin; --at)
        if (mayPart(at))
            return at;
    // Nothing before the limit will do, so the line gets wider than it should, up to the next
    // place that may be parted or to the end.
    while (most < end && !mayPart(most))
        ++most;
    return most;
}

TextLine ShapedText::MeasureLine(std::size_t begin, std::size_t end, const TextMeasure& measure) const
{
    TextLine line;
    line.Begin = begin;
    line.End = end;
    const std::size_t endOfShown = EndOfShown(begin, end);
    // An empty line has no characters to take a size from and uses the measure's. Others start
    // from 0, so that a line of small text is low.
    float size = begin == end ? measure.Size * measure.Shrink : 0;
    for (std::size_t i = begin; i < end; ++i) {
        // Blanks at the end add nothing to the width, but their size still counts for the height.
        if (i < endOfShown)
            line.Width += m_Advances[i] * SizeAt(i, measure);
        size = std::max(size, SizeAt(i, measure));
    }
    line.Baseline = size * m_Main->Ascent();
    line.Height = size * (m_Main->Ascent() + m_Main->Descent());
    return line;
}

// Returns null if everything fits. Otherwise the result is a new text, shaped afresh, whose lines
// the caller has to break again.
std::shared_ptr<ShapedText> ShapedText::Shorten(const std::vector<TextLine>& lines, const TextMeasure& measure,
                                                Vec2 room) const
{
    std::size_t shown = 0; // At least one line, however little room there is.
    while (shown < lines.size() && (shown == 0 || lines[shown].Top + lines[shown].Height <= room.y))
        ++shown;
    const bool moreFollows = shown < lines.size();
    if (!moreFollows && SizeOf(lines).x <= room.x)
        return nullptr;

    StyledText shortened;
    // All styles are copied, used or not, so that the indices in StyleOf stay valid.
    shortened.Styles = m_Text.Styles;
    for (std::size_t i = 0; i < shown; ++i) {
        const TextLine& line = lines[i];
        // The last shown line gets an ellipsis even if it fits, when lines after it are dropped.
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
                // The end moves only past a visible character and to the start of a glyph, so the
                // ellipsis never follows a blank or parts a ligature. With room for 50, dots of 8
                // and characters of 10, four remain: 48.
                if (!IsBlank(c) && StartsGlyph(c + 1))
                    end = c + 1;
            }
        }
        for (std::size_t c = line.Begin; c < end; ++c)
            shortened.Add(m_Text.Characters[c], m_Text.StyleOf[c]);
        if (cut)
            shortened.Add(Ellipsis, end > line.Begin ? m_Text.StyleOf[end - 1] : 0);
        // Only real line feeds are copied. Lines that were merely wrapped flow together and wrap
        // anew.
        if (i + 1 < shown && m_Text.Characters[line.End] == U'\n')
            shortened.Add(U'\n', 0);
    }
    return std::make_shared<ShapedText>(std::move(shortened), m_Font, m_Bold);
}

bool ShapedText::Wrapped(const std::vector<TextLine>& lines)
{
    // A wrapped line goes on exactly where the last one ended, while a line feed leaves a gap of
    // one: "ab\ncd" gives 0 to 2 and 3 to 5.
    return std::adjacent_find(lines.begin(), lines.end(), [](const TextLine& line, const TextLine& next) {
               return next.Begin == line.End;
           }) != lines.end();
}

Vec2 ShapedText::SizeOf(const std::vector<TextLine>& lines)
{
    Vec2 size{0, 0};
    // The lines must come from top to bottom, as the last one sets the height. Extra spacing below
    // it is not counted.
    for (const TextLine& line : lines)
        size = {std::max(size.x, line.Width), line.Top + line.Height};
    return size;
}

// Without the blanks at the end.
std::size_t ShapedText::EndOfShown(std::size_t begin, std::size_t end) const
{
    while (end > begin && IsBlank(end - 1))
        --end;
    return end;
}

std::vector<ShapedText::Run> ShapedText::Runs(const TextLine& line) const
{
    // The blanks at a line's end follow the paragraph, whatever stands before them.
    const std::size_t endOfShown = EndOfShown(line.Begin, line.End);
    std::vector<Run> runs;
    for (std::size_t i = line.Begin; i < line.End; ++i) {
        const int level = i < endOfShown ? m_Levels[i] : line.RightToLeft;
        if (runs.empty() || runs.back().Level != level)
            runs.push_back({i, i, level});
        runs.back().End = i + 1;
    }
    // Turn around every stretch of runs that lies in something written from right to left, the innermost first.
    int highest = 0;
    for (const Run& run : runs)
        highest = std::max(highest, run.Level);
    // Runs A, B, C and D of levels 0, 1, 2 and 1 become A, D, C, B: level 2 turns C alone, level 1
    // then turns B to D. Only whole runs move; the order inside them is up to the placing methods.
    for (int level = highest; level > 0; --level)
        for (auto begin = runs.begin(); begin != runs.end();) {
            begin = std::find_if(begin, runs.end(), [&](const Run& run) { return run.Level >= level; });
            const auto end = std::find_if(begin, runs.end(), [&](const Run& run) { return run.Level < level; });
            std::reverse(begin, end);
            begin = end;
        }
    return runs;
}

// Of its leftmost glyph: where a line runs to the left, the blanks at its end lie outside.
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
    // Indexed by the character's place in the line, in reading order, though the loops below fill
    // it from left to right.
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
            // A glyph's whole advance is stored at its first character and shared out evenly: a
            // ligature of two, 18 wide, gives 9 to each. From right to left, the leftmost share
            // goes to the last character.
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
    // In the middle of the capitals around it, also when its own size is another.
    const float middle = m_Main->CapHeight() * measure.Size * measure.Shrink / 2;
    const float height = glyph.Size * PictureHeight;
    return {{glyph.X, middle - height / 2}, {glyph.Advance, height}};
}
