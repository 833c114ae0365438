/*
 * Decodes and encodes UTF-8 by hand and offers text helpers around that. TakeCodePoint() and
 * AppendCodePoint() are the two halves: both put U+FFFD in place of what can't be encoded, so text
 * that passes through them comes out valid. Trim(), Split() and CutAtCharacter() return views, so
 * the given text must outlive their results.
 */
#include "base/strings.h"

#include <algorithm>

namespace {

constexpr char32_t REPLACEMENT = 0xFFFD;

bool IsContinuation(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

// Leaves out the surrogates, D800 to DFFF, which UTF-8 can't encode.
bool IsCodePoint(char32_t value) { return value < 0xD800 || (value > 0xDFFF && value <= 0x10FFFF); }

// Decodes and consumes the first code point, or the invalid bytes in its place.
char32_t TakeCodePoint(std::string_view& text)
{
    // The text must not be empty.
    const auto first = static_cast<unsigned char>(text[0]);
    text.remove_prefix(1);
    if (first < 0x80)
        return first;

    const int length = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
    // A stray continuation byte, or a lead byte that could only start an overlong form or a value
    // past 10FFFF.
    if (first < 0xC2 || first > 0xF4)
        return REPLACEMENT;
    // Keeps the payload bits of the lead byte: the low 4 for a length of 3.
    char32_t value = first & (0x7F >> length);
    for (int left = length - 1; left > 0; --left) {
        // The offending byte stays in the text and is decoded next, so E2 41 gives U+FFFD and then
        // A.
        if (text.empty() || !IsContinuation(text[0]))
            return REPLACEMENT;
        const char32_t next = value << 6 | (static_cast<unsigned char>(text[0]) & 0x3F);
        // The second byte already reveals overlong forms, surrogates and values past the last code point.
        const char32_t minCodePoint = next << 6 * (left - 1);
        // For ED A0, minCodePoint is D800, a surrogate; for E0 80 it is 0, an overlong form.
        if (left == length - 1 && ((length == 3 && minCodePoint < 0x800) || (length == 4 && minCodePoint < 0x10000) ||
                                   !IsCodePoint(minCodePoint)))
            return REPLACEMENT;
        value = next;
        text.remove_prefix(1);
    }
    return value;
}

void AppendCodePoint(std::string& text, char32_t value)
{
    if (!IsCodePoint(value))
        value = REPLACEMENT;
    if (value < 0x80) {
        text += static_cast<char>(value);
        return;
    }
    const int length = value < 0x800 ? 2 : value < 0x10000 ? 3 : 4;
    // U+20AC has length 3: E0 | 2 gives E2, and the loop adds 82 and AC.
    text += static_cast<char>((0xF00 >> length & 0xFF) | value >> 6 * (length - 1));
    for (int left = length - 2; left >= 0; --left)
        text += static_cast<char>(0x80 | (value >> 6 * left & 0x3F));
}

} // namespace

namespace Strings {

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view WHITE_SPACE = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(WHITE_SPACE);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(WHITE_SPACE) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> parts;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    // What follows the last separator, even if empty: "a;" gives "a" and "".
    parts.push_back(text);
    return parts;
}

std::string WithoutWhiteSpace(std::string_view text)
{
    constexpr std::u32string_view spaces = U" \t\n\v\f\r\x85\xA0\u1680\u2028\u2029\u202F\u205F\u3000";
    std::u32string characters = ToCodePoints(text);
    std::erase_if(characters,
                  [&](char32_t c) { return spaces.find(c) != spaces.npos || (c >= 0x2000 && c <= 0x200A); });
    return FromCodePoints(characters);
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator)
{
    std::string text;
    for (const std::string& part : parts) {
        // Compared by address, so an empty or repeated first part still gets its separators.
        if (&part != &parts.front())
            text += separator;
        text += part;
    }
    return text;
}

std::string Replace(std::string_view text, std::string_view what, std::string_view by)
{
    std::string result;
    // An empty text would be found at 0 forever.
    if (!what.empty()) {
        // Inserted text isn't searched again, and matches don't overlap: replacing aa by b in aaa
        // gives ba.
        for (std::size_t at; (at = text.find(what)) != text.npos; text.remove_prefix(at + what.size()))
            result.append(text.substr(0, at)).append(by);
    }
    return result.append(text);
}

std::string ToLower(std::string_view text)
{
    std::string result(text);
    std::transform(text.begin(), text.end(), result.begin(),
                   [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; });
    return result;
}

std::string ToUpper(std::string_view text)
{
    std::string result(text);
    for (char& c : result)
        c = c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
    return result;
}

std::string ValidUtf8(std::string_view bytes)
{
    std::string text;
    // Only a first guess: one invalid byte grows to the three of U+FFFD.
    text.reserve(bytes.size());
    while (!bytes.empty())
        AppendCodePoint(text, TakeCodePoint(bytes));
    return text;
}

std::u32string ToCodePoints(std::string_view text)
{
    std::u32string codePoints;
    while (!text.empty())
        codePoints += TakeCodePoint(text);
    return codePoints;
}

std::string FromCodePoints(std::u32string_view codePoints)
{
    std::string text;
    for (const char32_t codePoint : codePoints)
        AppendCodePoint(text, codePoint);
    return text;
}

std::string_view CutAtCharacter(std::string_view text, std::size_t maxBytes)
{
    if (text.size() <= maxBytes)
        return text;
    // text[maxBytes] is the first byte cut off; while it continues a character, the cut moves back
    // towards that character's start.
    while (maxBytes > 0 && IsContinuation(text[maxBytes]))
        --maxBytes;
    return text.substr(0, maxBytes);
}

} // namespace Strings
