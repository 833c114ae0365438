/*
 * Does the work that depends only on the text and its fonts, once, in the constructor: it picks a
 * face for each character, finds paragraphs and bidi levels, shapes the runs with HarfBuzz and
 * looks up the line breaks. The order matters, because Shape reads the faces, levels and
 * paragraphs from the steps before it. Glyphs are kept in ems and in text order, even for
 * right-to-left text; visual order is made later, for each line.
 */
#include "engine/ui/text/text_layout.h"

#include "engine/ui/text/text_breaks.h"

#include <algorithm>
#include <fribidi.h>
#include <hb.h>

namespace {

hb_script_t ScriptOf(char32_t character) { return hb_unicode_script(hb_unicode_funcs_get_default(), character); }

bool IsOfNoScript(hb_script_t script)
{
    return script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN;
}

} // namespace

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
    // Leaves the tables empty, which BreakLines answers with no lines.
    if (!m_Main)
        return; // Without a font there is nothing to show.
    ChooseFaces();
    FindDirections();
    Shape();

    // A copy, because the replacement is meant for the break search alone.
    std::u32string words = m_Text.Characters;
    for (std::size_t i = 0; i < words.size(); ++i)
        if (StyleAt(i).Inline)
            words[i] = U'a'; // An inline sprite stays with the amount beside it.
    m_Breaks = FindLineBreaks(words);
}

void ShapedText::ChooseFaces()
{
    const std::u32string& text = m_Text.Characters;
    m_Faces.resize(text.size());
    m_LineHeight = m_Font->LineHeight();
    for (std::size_t i = 0; i < text.size(); ++i) {
        const TextStyle& style = StyleAt(i);
        // The face stays null, which separates the sprite from the text around it and tells
        // ShapeRun to measure a picture.
        if (style.Inline)
            continue;
        // Marks and spaces take the preceding character's font, so that the run isn't split for shaping.
        const FontFace* before = i > 0 ? m_Faces[i - 1] : nullptr;
        // After a sprite or at the start there is no preceding face, and the character goes
        // through the normal choice below.
        if (before && (text[i] == U' ' || IsMark(text[i])) && before->Has(text[i])) {
            m_Faces[i] = before;
            continue;
        }
        const bool isBold = m_Bold || style.Bold;
        m_Faces[i] = m_Font->Face(isBold);
        // If no fallback has the character either, this face stays and shapes it with its glyph
        // for missing characters.
        if (text[i] == U'\n' || m_Faces[i]->Has(text[i]))
            continue;
        for (const Asset<Font>& fallback : TextDefaults::Get().Fallbacks) {
            const FontFace* face = fallback ? fallback->Face(isBold) : nullptr;
            if (face && face->Has(text[i])) {
                m_Faces[i] = face;
                // The tallest font in use sets the line height for the whole text, not just for
                // the lines where it occurs.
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
    // The comparison includes the size, so an empty text or one that ends in a line feed still
    // gets a last, empty paragraph: "a\n" gives 0 to 1 and 2 to 2.
    for (std::size_t begin = 0; begin <= text.size();) {
        const std::size_t end = std::min(text.find(U'\n', begin), text.size());
        const std::u32string_view part = std::u32string_view(text).substr(begin, end - begin);
        Paragraph paragraph{begin, end, false};
        constexpr char32_t firstRightToLeft = 0x590;
        // Below this code point no character is written from right to left, so the levels can stay
        // 0 and FriBidi is skipped.
        if (std::any_of(part.begin(), part.end(), [](char32_t c) { return c >= firstRightToLeft; })) {
            const auto length = static_cast<FriBidiStrIndex>(part.size());
            const std::vector<FriBidiChar> characters(part.begin(), part.end());
            std::vector<FriBidiCharType> types(part.size());
            std::vector<FriBidiBracketType> brackets(part.size());
            std::vector<FriBidiLevel> levels(part.size());
            fribidi_get_bidi_types(characters.data(), length, types.data());
            fribidi_get_bracket_types(characters.data(), length, types.data(), brackets.data());
            // Neutral at first: the first strongly directed character decides, and the call writes
            // the result back. If the call fails, the levels stay 0.
            FriBidiParType direction = FRIBIDI_PAR_ON;
            if (fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &direction, levels.data()))
                std::copy(levels.begin(), levels.end(), m_Levels.begin() + static_cast<std::ptrdiff_t>(begin));
            paragraph.RightToLeft = FRIBIDI_IS_RTL(direction);
        }
        m_Paragraphs.push_back(paragraph);
        begin = end + 1;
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
            // Spaces, digits and punctuation belong to no script of their own and join the run
            // they are in. Those at the start, like the bracket in "(abc", take the script that
            // follows.
            const bool otherScript = !IsOfNoScript(own) && !IsOfNoScript(script) && own != script;
            // A run must have one face, one level and one script, as ShapeRun reads the first two
            // from its first character only. The check against begin also keeps i - 1 inside the
            // paragraph.
            if (i > begin && (otherScript || m_Faces[i] != m_Faces[i - 1] || m_Levels[i] != m_Levels[i - 1])) {
                ShapeRun(begin, i, script);
                begin = i;
            }
            if (!IsOfNoScript(own))
                script = own;
        }
        if (begin < paragraph.End)
            ShapeRun(begin, paragraph.End, script);
    }

    m_Advances.resize(text.size());
    // The glyph count stands for "no glyph yet", and the extra entry at the end closes the last
    // character's range.
    m_FirstGlyph.resize(text.size() + 1, static_cast<std::uint32_t>(m_Glyphs.size()));
    // Backwards, so that the first of several glyphs of a character is written last and stays.
    for (std::size_t i = m_Glyphs.size(); i-- > 0;) {
        m_Advances[m_Glyphs[i].Character] += m_Glyphs[i].Advance;
        m_FirstGlyph[m_Glyphs[i].Character] = static_cast<std::uint32_t>(i);
    }
    // Characters without a glyph take the next one's index, which makes their range empty. If "fi"
    // merges in "afib", the three glyphs give 0 1 2 2 3.
    for (std::size_t i = text.size(); i-- > 0;)
        m_FirstGlyph[i] = std::min(m_FirstGlyph[i], m_FirstGlyph[i + 1]);
}

void ShapedText::ShapeRun(std::size_t begin, std::size_t end, std::uint32_t script)
{
    const FontFace* face = m_Faces[begin];
    if (!face) {
        for (std::size_t i = begin; i < end; ++i) {
            const Picture& picture = *StyleAt(i).Inline;
            // The width follows from the picture's proportions: 64 by 32 gives 2 * 1.15 = 2.3 ems.
            // The lower bound on the height avoids a division by zero.
            const float shape = static_cast<float>(picture.Width()) / static_cast<float>(std::max(picture.Height(), 1));
            m_Glyphs.push_back({nullptr, 0, i, 0, 0, shape * PictureHeight});
        }
        return;
    }
    hb_buffer_t* buffer = hb_buffer_create();
    const bool rightToLeft = m_Levels[begin] % 2 != 0;
    hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, static_cast<hb_script_t>(script));
    // The whole text is passed along with the range, so that HarfBuzz sees the neighbouring
    // characters, which matters for joined scripts, and reports clusters as indexes into the whole
    // text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(m_Text.Characters.data()),
                        static_cast<int>(m_Text.Characters.size()), static_cast<unsigned>(begin),
                        static_cast<int>(end - begin));
    hb_shape(face->Shaper(), buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    // Converts font units to ems: at 1000 units per em, an advance of 500 becomes 0.5.
    const float unit = 1 / face->UnitsPerEm();
    for (unsigned i = 0; i < count; ++i) {
        // HarfBuzz returns right-to-left glyphs in visual order. Reading them from the back
        // restores text order, which m_FirstGlyph and PlaceLine rely on.
        const unsigned at = rightToLeft ? count - 1 - i : i;
        m_Glyphs.push_back(
            {face, infos[at].codepoint, infos[at].cluster, static_cast<float>(positions[at].x_offset) * unit,
             static_cast<float>(positions[at].y_offset) * unit, static_cast<float>(positions[at].x_advance) * unit});
    }
    // Only now, because infos and positions point into the buffer.
    hb_buffer_destroy(buffer);
}
