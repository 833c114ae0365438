/*
 * Pins down the text that format patterns give: custom digit patterns, sections for the sign,
 * standard specifiers and plain numbers, then placeholders with widths and escaped braces.
 * Malformed placeholders are kept as they are instead of raising an error, which lets texts with
 * stray braces pass through.
 */
#include "base/format.h"

#include <gtest/gtest.h>
#include <limits>
#include <string>
#include <vector>

TEST(Format, NumberFormats)
{
    struct Case
    {
        FormatArg value;
        const char* format;
        const char* text;
    };
    // Halves round away from zero, judged by the decimal text: 2.675 gives 2.68 although the
    // double lies slightly below it. A section is chosen after rounding, so 0.2 in "+0;-0;none"
    // counts as zero, and -0.4 loses its sign.
    const Case cases[] = {
        // Custom patterns
        {1.5, "0.##", "1.5"},
        {12.0, "0.##", "12"},
        {2.675, "0.00", "2.68"},
        {-2.5, "0", "-3"},
        {-0.4, "0", "0"},
        {9.996f, "0.00", "10.00"},
        {0.05, "0.0", "0.1"},
        {0.04, "0.0", "0.0"},
        {5, "00", "05"},
        {123, "00", "123"},
        {0, "#,#", ""},
        {12345, "#,#", "12,345"},
        {1234567.891, "#,##0.0", "1,234,567.9"},
        {7, "0,000", "0,007"},
        {0.5, "#####.#", ".5"},
        {0, "#####.#", ""},
        {12.34, ".#", "12.3"},
        {0.256, "0.#%", "25.6%"},
        {1234567, "000-0000", "123-4567"},
        {3, "Lv 0 up", "Lv 3 up"},
        {12, "#人", "12人"},
        // Sections
        {5, "+0;-0;none", "+5"},
        {-5, "+0;(0);none", "(5)"},
        {0.2, "+0;-0;none", "none"},
        {-5, "0;", "-5"},
        // Standard specifiers
        {42, "D4", "0042"},
        {-42, "D4", "-0042"},
        {2.5, "F0", "3"},
        {-1234.5, "N2", "-1,234.50"},
        {0.125, "P0", "13%"},
        {255, "X8", "000000FF"},
        {255u, "x", "ff"},
        {1234567, "G3", "1.23E+06"},
        {1e22, "F1", "10000000000000000000000.0"},
        // No format
        {0.1 + 0.2, "", "0.3"},
        {0.1f, "", "0.1"},
        {1e20, "", "1E+20"},
        {0.0001, "", "0.0001"},
        {-0.000012, "", "-1.2E-05"},
        {std::numeric_limits<std::int64_t>::min(), "", "-9223372036854775808"},
        {std::numeric_limits<std::uint64_t>::max(), "", "18446744073709551615"},
        {std::numeric_limits<double>::infinity(), "0.0", "Infinity"},
    };
    for (const Case& c : cases) {
        const std::string pattern = "{0:" + std::string(c.format) + "}";
        // The braces make a list of one argument out of a pointer and a length.
        EXPECT_EQ(FormatList(pattern, {&c.value, 1}), c.text) << pattern;
    }
}

TEST(Format, PlaceholdersAndBraces)
{
    EXPECT_EQ(Format("{1} of {0}, {1}", "ten", std::string("two")), "two of ten, two");
    EXPECT_EQ(Format("{0}{1}{2}", true, 'x', static_cast<const char*>(nullptr)), "Truex");
    // A positive width aligns right, a negative one left. Width counts characters, not bytes: "né"
    // has three bytes but gets three spaces to reach 5. Longer text isn't cut.
    EXPECT_EQ(Format("[{0,5}|{1,-5}|{2,2}]", 42, "né", "long"), "[   42|né   |long]");
    // In "{{{0}}}" the outer pairs become single braces and the inner placeholder is filled.
    EXPECT_EQ(Format("{{0}} {{{0}}}", 1), "{0} {1}");
    // A brace that no number follows is ordinary text, so JSON needs no escaping.
    EXPECT_EQ(Format(R"({"count": {0}, "unit": "{1}"})", 3, "MB"), R"({"count": 3, "unit": "MB"})");
}

TEST(Format, KeepsWhatIsMalformed)
{
    for (const char* text : {"{", "}", "{0", "{}", "{1}", "{-1}", "{a}", "{0,}", "{0,999999999}", "{0:Q2}",
                             "{99999999999999999999}", "{0:F", "{0,x:F1}"})
        EXPECT_EQ(Format(text, 5), text);
    // The first brace never closes properly, yet the placeholder after it is still filled.
    EXPECT_EQ(Format("{0 and {0}", 5), "{0 and 5");
    // Hexadecimal is for integers only; with a double the placeholder stays.
    EXPECT_EQ(Format("{0:X}", 1.5), "{0:X}");
}
