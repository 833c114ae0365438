// Number formats such as 0.##, #,##0 or F1: what stands after the colon in a pattern of Format().
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// None when the format is a letter that isn't known or doesn't go with such a number. An empty format shows up to 7
// digits of a float and 15 of a double.
//
// Letters, each with an optional precision: D (least digits), F (decimals), N (decimals, in groups of thousands), P
// (percent, decimals), G (most digits), X (hexadecimal, least digits).
//
// Everything else is a picture of the number: 0 is a digit, # one that may be missing, a comma between them groups
// thousands, % shows a hundredfold, other text stands as it is. Up to three sections separated by ; are for positive
// numbers, negative ones and zero.
std::optional<std::string> FormatNumber(std::int64_t value, std::string_view format);
std::optional<std::string> FormatNumber(std::uint64_t value, std::string_view format);
std::optional<std::string> FormatNumber(float value, std::string_view format);
std::optional<std::string> FormatNumber(double value, std::string_view format);
