#include "engine/ui/text/text_breaks.h"

#include <algorithm>
#include <hb.h>
#include <linebreak.h>
#include <memory>
#include <string>
#include <thai/thwbrk.h>

namespace {

bool IsOf(hb_script_t script, char32_t character)
{
    return hb_unicode_script(hb_unicode_funcs_get_default(), character) == script;
}

// Two of them are a flag.
bool IsFlagLetter(char32_t character) { return character >= U'\U0001f1e6' && character <= U'\U0001f1ff'; }

// What the library can read: it would take U+FFFF for the end of the text, and version 1 aborts on flag letters.
utf32_t ToReadable(char32_t character)
{
    constexpr utf32_t Ideograph = 0x4e00; // A line may break on both sides, as with other emojis.
    return IsFlagLetter(character) ? Ideograph : character == U'\uffff' ? 0xfffd : character;
}

void KeepFlagsWhole(std::u32string_view text, std::vector<bool>& breaks)
{
    for (std::size_t i = 0; i + 1 < text.size(); ++i)
        if (IsFlagLetter(text[i]) && IsFlagLetter(text[i + 1]))
            breaks[i++] = false;
}

// Thai has no spaces between words: a dictionary segments them.
void FindThaiBreaks(std::u32string_view text, std::vector<bool>& breaks)
{
    const auto isThai = [](char32_t character) { return IsOf(HB_SCRIPT_THAI, character); };
    for (auto begin = std::find_if(text.begin(), text.end(), isThai); begin != text.end();) {
        static const std::unique_ptr<ThBrk, decltype(&th_brk_delete)> dictionary(th_brk_new(nullptr), th_brk_delete);
        if (!dictionary)
            return;
        const auto end = std::find_if_not(begin, text.end(), isThai);
        const std::basic_string<thwchar_t> words(begin, end);
        std::vector<int> ends(words.size());
        const int count = th_brk_wc_find_breaks(dictionary.get(), words.c_str(), ends.data(), ends.size());
        for (int i = 0; i < count; ++i)
            breaks[static_cast<std::size_t>(begin - text.begin() + ends[i] - 1)] = true;
        begin = std::find_if(end, text.end(), isThai);
    }
}

} // namespace

std::vector<bool> FindLineBreaks(std::u32string_view text)
{
    static const bool ready = (init_linebreak(), true);
    static_cast<void>(ready);
    std::vector<utf32_t> characters(text.size());
    std::ranges::transform(text, characters.begin(), ToReadable);
    std::vector<char> found(text.size());
    set_linebreaks_utf32(characters.data(), characters.size(), nullptr, found.data());

    // Stricter than the library: Korean words stay whole, and no line begins with a small kana or a long vowel mark.
    constexpr std::u32string_view neverFirst = U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶー";
    std::vector<bool> breaks(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t next = i + 1 < text.size() ? text[i + 1] : U' ';
        const bool korean = IsOf(HB_SCRIPT_HANGUL, text[i]) && IsOf(HB_SCRIPT_HANGUL, next);
        breaks[i] = found[i] != LINEBREAK_NOBREAK && !korean && neverFirst.find(next) == std::u32string_view::npos;
    }
    FindThaiBreaks(text, breaks);
    KeepFlagsWhole(text, breaks);
    return breaks;
}

bool MaySplitWord(std::u32string_view text, std::size_t before)
{
    if (before == 0 || before >= text.size())
        return true;
    // Thai writes some vowels before their consonant and some behind it.
    const char32_t last = text[before - 1], next = text[before];
    const bool leads = last >= U'\u0e40' && last <= U'\u0e44';
    const bool follows = (next >= U'\u0e2f' && next <= U'\u0e33') || next == U'\u0e45' || next == U'\u0e46';
    return !leads && !follows;
}
