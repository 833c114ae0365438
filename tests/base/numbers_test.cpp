/*
 * Checks conversion between numbers and text: the whole text must be a number within the type's
 * range, a written double must read back as the same value, and neither direction may depend on
 * the global locale.
 */
#include "base/numbers.h"

#include "base/format.h"

#include <gtest/gtest.h>
#include <limits>
#include <locale>

TEST(Numbers, ParsesWholeTextsOnly)
{
    EXPECT_EQ(Numbers::ParseInt32(" -12\n"), -12);
    EXPECT_EQ(Numbers::ParseInt32("+7"), 7);
    // One more than the largest 32-bit integer: overflow gives no value rather than a wrapped or
    // clamped one.
    EXPECT_EQ(Numbers::ParseInt32("2147483648"), std::nullopt);
    EXPECT_EQ(Numbers::ParseInt64("-9223372036854775808"), std::numeric_limits<std::int64_t>::min());
    EXPECT_EQ(Numbers::ParseUInt32("4294967295"), 4294967295u);
    EXPECT_EQ(Numbers::ParseUInt64("-1"), std::nullopt);
    EXPECT_EQ(Numbers::ParseReal("-.5"), -0.5);
    EXPECT_EQ(Numbers::ParseReal("1E-3"), 0.001);
    for (const char* text : {"", " ", "+", "+-1", "--1", "1 2", "12a", "0x10"}) {
        EXPECT_EQ(Numbers::ParseInt32(text), std::nullopt) << text;
        EXPECT_EQ(Numbers::ParseReal(text), std::nullopt) << text;
    }
    // Only finite numbers are accepted, and 1e999 exceeds the range of a double.
    for (const char* text : {"nan", "inf", "1e999", "1,5"})
        EXPECT_EQ(Numbers::ParseReal(text), std::nullopt) << text;
}

TEST(Numbers, TextReadsBackAsTheSameNumber)
{
    EXPECT_EQ(Numbers::ToText(100000.0), "100000");
    EXPECT_EQ(Numbers::ToText(0.1f), "0.1");
    // The sign of a negative zero is dropped.
    EXPECT_EQ(Numbers::ToText(-0.0), "0");
    using Limits = std::numeric_limits<double>;
    // These need up to 17 digits or lie at the ends of the range, where a rounded text would read
    // back as a neighbour.
    for (const double value : {0.1 + 0.2, 1.0 / 3, 1e16, 123456789012345680.0, Limits::max(), Limits::denorm_min()})
        EXPECT_EQ(Numbers::ParseReal(Numbers::ToText(value)), value);
}

TEST(Numbers, LookTheSameInEveryLocale)
{
    struct DecimalComma : std::numpunct<char>
    {
        char do_decimal_point() const override { return ','; }
        char do_thousands_sep() const override { return '.'; }
        std::string do_grouping() const override { return "\3"; }
    };
    // The locale owns the facet and deletes it. The global locale belongs to the whole process, so
    // it is put back at the end for the tests that follow.
    const std::locale before = std::locale::global(std::locale(std::locale::classic(), new DecimalComma));
    EXPECT_EQ(Numbers::ToText(1234.5), "1234.5");
    EXPECT_EQ(Numbers::ParseReal("1234.5"), 1234.5);
    // The thousands separator comes from the N format, not from the locale, which would give
    // "1.234,5".
    EXPECT_EQ(Format("{0} {0:N1}", 1234.5), "1234.5 1,234.5");
    std::locale::global(before);
}
