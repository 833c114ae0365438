/*
 * Converts text to numbers with from_chars, which ignores the locale, and finite numbers to text
 * through Decimal. One template parses both integers and reals; text that can't be parsed gives
 * nullopt rather than an exception.
 */
#include "base/numbers.h"

#include "base/decimal.h"
#include "base/strings.h"

#include <charconv>
#include <cmath>

namespace {

template <class Number> std::optional<Number> Parse(std::string_view text)
{
    text = Strings::Trim(text);
    // from_chars doesn't accept a plus sign.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);

    Number value{};
    const char* const end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    // The whole text must be used up, so "12px" fails, as do an empty text and "-1" for an
    // unsigned type.
    if (error != std::errc() || stop != end)
        return std::nullopt;
    return value;
}

template <class Real> std::string RealToText(Real value)
{
    if (std::isnan(value))
        return "NaN";
    if (std::isinf(value))
        return value < 0 ? "-Infinity" : "Infinity";
    return Decimal(value).Text(17);
}

} // namespace

namespace Numbers {

std::optional<std::int32_t> ParseInt32(std::string_view text) { return Parse<std::int32_t>(text); }

std::optional<std::uint32_t> ParseUInt32(std::string_view text) { return Parse<std::uint32_t>(text); }

std::optional<std::int64_t> ParseInt64(std::string_view text) { return Parse<std::int64_t>(text); }

std::optional<std::uint64_t> ParseUInt64(std::string_view text) { return Parse<std::uint64_t>(text); }

std::optional<double> ParseReal(std::string_view text)
{
    const std::optional<double> value = Parse<double>(text);
    // from_chars also reads "inf" and "nan"; these are refused.
    return value && std::isfinite(*value) ? value : std::nullopt;
}

std::string ToText(double value) { return RealToText(value); }

// The float isn't widened first: as a double, 0.1f would read 0.10000000149011612.
std::string ToText(float value) { return RealToText(value); }

} // namespace Numbers
