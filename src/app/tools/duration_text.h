// Durations in the player's language.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace KSGameTools {

// The largest unit and, unless single or it is 0, the next one, joined by the format: "2 h 30 min". A negative time is
// 0 seconds.
std::string TimeSpan2String(std::int64_t seconds, bool single = false, std::string_view format = "{0} {1}");

} // namespace KSGameTools
