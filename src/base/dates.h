// Dates that come as texts, read the same on every device.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace Dates {

// In seconds since 1970: "2026-03-01", "2026/3/1 12:00", "2026-03-01T12:00:00.000+02:00". Without a zone it is UTC.
// None when the text is no date.
std::optional<std::int64_t> ParseUtc(std::string_view text);

} // namespace Dates
