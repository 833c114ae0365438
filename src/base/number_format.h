// Number formats such as 0.##, #,##0 or F1: the part after the colon in a Format() placeholder.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Nullopt if the format letter is unknown or doesn't apply to the number's type. An empty format shows up to 7 digits
// of a float and 15 of a double.
//
// Letters, each with an optional precision: D (minimum digits), F (decimals), N (decimals, with thousands separators),
// P (percent, decimals), G (significant digits), X (hexadecimal, minimum digits).
//
// Anything else is a custom pattern: 0 is a digit, # an optional digit, a comma between them groups thousands, %
// multiplies by 100, other text is literal. Up to three sections separated by ; are for positive numbers, negative ones
// and zero.
std::optional<std::string> FormatNumber(std::int64_t value, std::string_view format);
std::optional<std::string> FormatNumber(std::uint64_t value, std::string_view format);
std::optional<std::string> FormatNumber(float value, std::string_view format);
std::optional<std::string> FormatNumber(double value, std::string_view format);
