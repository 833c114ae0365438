/*
 * Covers the helpers for text: trimming, splitting, joining and replacing, and the handling of
 * UTF-8, where invalid bytes become U+FFFD and a cut never splits a character.
 */
#include "base/strings.h"

#include <gtest/gtest.h>

using Parts = std::vector<std::string_view>;

TEST(Strings, SplitAndTrim)
{
    EXPECT_EQ(Strings::Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Strings::Trim(" \n "), "");
    EXPECT_EQ(Strings::Split("a,,b,", ','), (Parts{"a", "", "b", ""}));
    // An empty text has one empty part, not none, just as a trailing comma adds one.
    EXPECT_EQ(Strings::Split("", ','), Parts{""});
    EXPECT_EQ(Strings::Join({"", "b", ""}, ", "), ", b, ");
    // Matches don't overlap and the result isn't searched again: "aaaa" holds two pairs and
    // becomes "aa".
    EXPECT_EQ(Strings::Replace("aaaa-a", "aa", "a"), "aa-a");
    EXPECT_EQ(Strings::Replace("abc", "", "x"), "abc");
    // Only ASCII letters change.
    EXPECT_EQ(Strings::ToLower("ABZ-ÄÖ"), "abz-ÄÖ");
}

TEST(Strings, CodePointsRoundTrip)
{
    const std::string text = "aé人😀\U0010FFFF";
    const std::u32string codePoints = U"aé人😀\U0010FFFF";
    EXPECT_EQ(Strings::ToCodePoints(text), codePoints);
    EXPECT_EQ(Strings::FromCodePoints(codePoints), text);
    EXPECT_EQ(Strings::ValidUtf8(text), text);
    // A surrogate and a number past U+10FFFF are no characters, so each is replaced.
    EXPECT_EQ(Strings::FromCodePoints(std::u32string{0xD800, 0x110000}), "\uFFFD\uFFFD");
}

TEST(Strings, InvalidUtf8IsReplaced)
{
    // A sequence that begins validly but breaks off gives one U+FFFD, like F0 9F 98. Where the
    // second byte can't follow the first, as 80 after E0, each byte gives its own.
    const std::pair<const char*, const char*> cases[] = {
        {"a\x80z", "a\uFFFDz"},                           // a continuation byte without a lead byte
        {"\xE4\xBA", "\uFFFD"},                           // truncated at the end
        {"\xF0\x9F\x98z", "\uFFFDz"},                     // truncated in the middle
        {"\xC0\xAF", "\uFFFD\uFFFD"},                     // overlong encoding
        {"\xE0\x80\xAF", "\uFFFD\uFFFD\uFFFD"},           // the same
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},           // a lone surrogate
        {"\xF4\x90\x80\x80", "\uFFFD\uFFFD\uFFFD\uFFFD"}, // past the last code point
        {"\xFF\xE4\xBA\xBA", "\uFFFD人"},                 // an invalid lead byte
    };
    for (const auto& [bytes, text] : cases)
        EXPECT_EQ(Strings::ValidUtf8(bytes), text);
}

TEST(Strings, CutsBetweenCharacters)
{
    const std::string text = "é人";
    // Indexed by the allowed number of bytes. "é" takes 2 and "人" 3, so a limit of 4 falls inside
    // "人" and leaves "é"; 6 is more than the text has.
    const char* const cuts[] = {"", "", "é", "é", "é", "é人", "é人"};
    for (std::size_t bytes = 0; bytes < std::size(cuts); ++bytes)
        EXPECT_EQ(Strings::CutAtCharacter(text, bytes), cuts[bytes]) << bytes;
}
