/*
 * Formats a number by drawing its decimal digits into a pattern of placeholders. Formatted() deals
 * with infinities, NaN and empty formats, then tells a letter with up to two digits from a custom
 * pattern. D, F, N and P are turned into custom patterns, so they share one path: FormatSections()
 * picks a section, scales and rounds the number, and Draw() walks the section again to write it. G
 * and X have routines of their own.
 */
#include "base/number_format.h"

#include "base/decimal.h"
#include "base/numbers.h"
#include "base/strings.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <concepts>
#include <iterator>
#include <type_traits>
#include <vector>

namespace {

// One parsed section of a custom format.
struct CustomPattern
{
    explicit CustomPattern(std::string_view section);

    int m_WholePlaces = 0;
    // Whole places from the first 0 on: 1 for #,##0 and 3 for 0##.
    int m_MinWhole = 0;
    int m_DecimalPlaces = 0;
    // The position of the last 0 after the point: 3 for 0.0#0.
    int m_MinDecimals = 0;
    int m_Percents = 0;
    bool m_Grouped = false;
};

CustomPattern::CustomPattern(std::string_view section)
{
    bool afterPoint = false;
    bool afterComma = false;
    for (const char c : section) {
        if (c == '.') {
            afterPoint = true;
        } else if (c == ',') {
            // Grouping needs a whole placeholder on both sides of the comma; the one after it sets
            // m_Grouped.
            afterComma = m_WholePlaces > 0;
        } else if (c == '%') {
            ++m_Percents;
        } else if ((c == '0' || c == '#') && afterPoint) {
            ++m_DecimalPlaces;
            if (c == '0')
                m_MinDecimals = m_DecimalPlaces;
        } else if (c == '0' || c == '#') {
            ++m_WholePlaces;
            if (c == '0' || m_MinWhole > 0)
                ++m_MinWhole;
            m_Grouped |= afterComma;
        }
    }
}

std::string Draw(const Decimal& number, std::string_view section)
{
    const CustomPattern pattern(section);
    std::string text;

    // The first placeholder takes all digits that the pattern has no placeholder for.
    int power = std::max(number.WholeDigits(), pattern.m_WholePlaces) - 1;
    // Writes the digits down to the place 10^last. For 1234567 in #,##0, the first # writes
    // "1,234," and the other three places write 5, 6 and 7.
    const auto addWholeDigits = [&](int last) {
        for (; power >= last; --power) {
            // Places with neither a digit nor a 0 are skipped together with their comma, so 5 in
            // #,##0 is "5".
            if (power >= std::max(number.WholeDigits(), pattern.m_MinWhole))
                continue;
            text += number.DigitAt(power);
            if (pattern.m_Grouped && power > 0 && power % 3 == 0)
                text += ',';
        }
    };

    const int decimals = std::max(number.DecimalDigits(), pattern.m_MinDecimals);
    int wholePlacesLeft = pattern.m_WholePlaces;
    int decimalPlace = 0;
    bool afterPoint = false;
    for (const char c : section) {
        if (c == '.') {
            // Writes the whole digits that no placeholder has taken, so 12.5 in .00 is "12.50".
            addWholeDigits(0);
            // With no decimals to show, the point is left out: 3 in 0.## is "3".
            if (!afterPoint && decimals > 0)
                text += '.';
            afterPoint = true;
        } else if (c == '0' || c == '#') {
            if (!afterPoint)
                addWholeDigits(--wholePlacesLeft);
            else if (++decimalPlace <= decimals)
                text += number.DigitAt(-decimalPlace);
        } else if (c != ',') {
            text += c;
        }
    }
    return text;
}

// The section that formats the number. A missing or empty one falls back to the first.
std::size_t SectionFor(const Decimal& number, const std::vector<std::string_view>& sections)
{
    const std::size_t wanted = number.IsZero() ? 2 : number.IsNegative() ? 1 : 0;
    return wanted < sections.size() && !sections[wanted].empty() ? wanted : 0;
}

std::string FormatSections(Decimal number, std::string_view format)
{
    const std::vector<std::string_view> sections = Strings::Split(format, ';');
    const CustomPattern pattern(sections[SectionFor(number, sections)]);
    // Scaled before rounding, so that 0.256 in 0% rounds 25.6 and not 0.256.
    number.MultiplyBy10ToThe(2 * pattern.m_Percents);
    number.RoundToDecimals(pattern.m_DecimalPlaces);

    // Chosen again, since a number that rounds to zero looks like zero.
    const std::size_t section = SectionFor(number, sections);
    // A negative section draws its own sign, so -5 in 0;(0) is "(5)"; only the first section needs
    // the minus.
    return (number.IsNegative() && section == 0 ? "-" : "") + Draw(number, sections[section]);
}

// A negative number arrives as its 64-bit two's complement, so -1 becomes sixteen F's, which just
// fill the buffer.
std::string Hexadecimal(std::uint64_t value, char letter, int minDigits)
{
    char buffer[16];
    std::string text(buffer, std::to_chars(buffer, std::end(buffer), value, 16).ptr);
    if (letter == 'X')
        std::transform(text.begin(), text.end(), text.begin(),
                       [](char c) { return c >= 'a' ? char(c - 'a' + 'A') : c; });
    return std::string(std::max<int>(minDigits - static_cast<int>(text.size()), 0), '0') + text;
}

template <class Number> std::string General(Number value, int maxDigits)
{
    // The largest 64-bit integer has 20 digits, so integers aren't rounded by default.
    if (maxDigits == 0)
        maxDigits = std::is_same_v<Number, float> ? 7 : std::is_same_v<Number, double> ? 15 : 20;
    Decimal number(value);
    number.RoundToDigits(maxDigits);
    return number.Text(maxDigits);
}

template <class Number> std::optional<std::string> Formatted(Number value, std::string_view format)
{
    if constexpr (std::floating_point<Number>) {
        if (!std::isfinite(value))
            return Numbers::ToText(value);
    }
    if (format.empty())
        return General(value, 0);

    const char letter = format[0];
    const bool isLetter = (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z');
    const std::string_view digits = format.substr(1);
    // Anything else after the letter makes the format a custom pattern, in which the letter is
    // literal text.
    if (!isLetter || digits.size() > 2 || digits.find_first_not_of("0123456789") != std::string_view::npos)
        return FormatSections(Decimal(value), format);

    const std::optional<int> precision = Numbers::ParseInt32(digits);
    // F0 gives "0.", whose point Draw() leaves out.
    const std::string decimals = "." + std::string(precision.value_or(2), '0');
    switch (letter) {
    case 'D':
    case 'd':
        // D0 still gets one placeholder, since an empty pattern draws no digits.
        return FormatSections(Decimal(value), std::string(std::max(precision.value_or(1), 1), '0'));
    case 'F':
    case 'f':
        return FormatSections(Decimal(value), "0" + decimals);
    case 'N':
    case 'n':
        return FormatSections(Decimal(value), "#,##0" + decimals);
    case 'P':
    case 'p':
        return FormatSections(Decimal(value), "#,##0" + decimals + "%");
    case 'G':
    case 'g':
        return General(value, precision.value_or(0));
    case 'X':
    case 'x':
        if constexpr (std::integral<Number>)
            return Hexadecimal(static_cast<std::uint64_t>(value), letter, precision.value_or(1));
        return std::nullopt;
    default:
        return std::nullopt;
    }
}

} // namespace

std::optional<std::string> FormatNumber(std::int64_t value, std::string_view format)
{
    return Formatted(value, format);
}

std::optional<std::string> FormatNumber(std::uint64_t value, std::string_view format)
{
    return Formatted(value, format);
}

std::optional<std::string> FormatNumber(float value, std::string_view format) { return Formatted(value, format); }

std::optional<std::string> FormatNumber(double value, std::string_view format) { return Formatted(value, format); }
