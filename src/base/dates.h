// Dates as seconds since 1970 in UTC, parsed and formatted independently of the locale.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Dates {

// In seconds since 1970: "2026-03-01", "2026/3/1 12:00", "2026-03-01T12:00:00.000+02:00". Without a zone it is UTC.
// Nullopt if the text isn't a date.
std::optional<std::int64_t> ParseUtc(std::string_view text);

// "2026-03-01 12:00:00", which ParseUtc() reads back.
std::string ToText(std::int64_t time);

constexpr std::int64_t SecondsPerDay = 86400;
constexpr std::int64_t Earliest = -62135596800; // 0001-01-01
constexpr std::int64_t Latest = 253402300799;   // the last second of 9999

std::int64_t StartOfDay(std::int64_t time);
inline std::int64_t NextMidnight(std::int64_t time) { return StartOfDay(time) + SecondsPerDay; }
int Weekday(std::int64_t time); // 0 is Sunday

} // namespace Dates
