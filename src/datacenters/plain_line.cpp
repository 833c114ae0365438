/*
 * Judges a text by its code points, not its bytes, so that the limits mean the same in every
 * script. IsPlainLine() combines the character tests above it, while WithFewLines() changes a text
 * of several lines instead of refusing it.
 */
#include "datacenters/plain_line.h"

#include "base/strings.h"

#include <algorithm>
#include <clocale>
#include <cwctype>

static bool BreaksLayout(char32_t character)
{
    return character < 0x20 || (character >= 0x7f && character <= 0x9f) ||
           (character >= 0x2028 && character <= 0x202e) || (character >= 0x2066 && character <= 0x2069);
}

// Joiners and the like, and letters that are empty by definition.
static bool IsInvisible(char32_t character)
{
    constexpr std::u32string_view empty = U"\u00AD\u034F\u115F\u1160\u180E\u2800\u3164\uFEFF\uFFA0";
    return empty.find(character) != empty.npos || (character >= 0x200b && character <= 0x200f) ||
           (character >= 0x2060 && character <= 0x206f) || (character >= 0xfe00 && character <= 0xfe0f) ||
           (character >= 0xe0000 && character <= 0xe0fff);
}

// Accents and the like, which are drawn over the letter before them.
static bool IsMark(char32_t character)
{
    // Loaded once and then kept, so the result doesn't depend on the global locale of the process.
    static const locale_t s_Unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    static const wctype_t s_Marks = s_Unicode ? wctype_l("combining", s_Unicode) : 0;
    return s_Marks && iswctype_l(character, s_Marks, s_Unicode);
}

static bool HasPileOfMarks(std::u32string_view text)
{
    constexpr int MaxMarks = 4; // A letter of vocalized Hebrew has as many.
    int marks = 0;
    return std::ranges::any_of(text, [&](char32_t character) {
        // An invisible character neither adds to the run nor ends it. Otherwise a joiner between
        // accents would split a pile: five accents with a joiner among them still count as five
        // and are refused.
        if (!IsInvisible(character))
            marks = IsMark(character) ? marks + 1 : 0;
        return marks > MaxMarks;
    });
}

bool IsPlainLine(std::string_view text, std::size_t minLength, std::size_t maxLength)
{
    const std::u32string characters = Strings::ToCodePoints(text);
    std::u32string visible = characters;
    std::erase_if(visible, IsInvisible);
    const bool isBlank = Strings::WithoutWhiteSpace(Strings::FromCodePoints(visible)).empty();
    // The minimum is held against the visible characters and the maximum against all: three
    // letters with two zero-width spaces count as three and as five. With a minimum of 0 even a
    // blank text passes.
    return visible.size() >= minLength && characters.size() <= maxLength && (minLength == 0 || !isBlank) &&
           std::ranges::none_of(characters, BreaksLayout) && !HasPileOfMarks(characters);
}

std::string WithFewLines(std::string text)
{
    constexpr int MaxBreaks = 4;
    int breaks = 0;
    // Breaks are replaced one for one, so the length stays the same. The fifth break and those
    // after it become spaces, which leaves five lines at most.
    for (char& character : text)
        if (character == '\n' && ++breaks > MaxBreaks)
            character = ' ';
    return text;
}
