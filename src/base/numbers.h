// Locale-independent conversion between numbers and text.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Numbers {

// The whole text must be the number; white space around it and a leading sign are allowed. Nullopt when it isn't one or
// doesn't fit the type.
std::optional<std::int32_t> ParseInt32(std::string_view text);
std::optional<std::uint32_t> ParseUInt32(std::string_view text);
std::optional<std::int64_t> ParseInt64(std::string_view text);
std::optional<std::uint64_t> ParseUInt64(std::string_view text);
std::optional<double> ParseReal(std::string_view text);

// The shortest round-trip form; an exponent only for very large and very small numbers.
std::string ToText(double value);
std::string ToText(float value);

} // namespace Numbers
