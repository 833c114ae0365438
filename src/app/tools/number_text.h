// Numbers, amounts, ranges and dates for the screen, written in one way everywhere and in the player's language.
#pragma once

#include <cstdint>
#include <string>

namespace KSGameTools {

std::string NumberText(std::int64_t number);                        // "1,715", or "1.715" in German.
std::string DecimalText(double number);                             // "3.8", or "3,8".
std::string RangeText(std::int64_t minimum, std::int64_t maximum);  // "3–5"; "3" when the maximum isn't larger.
std::string AmountText(std::int64_t amount);                        // "×5"
std::string AmountText(std::int64_t minimum, std::int64_t maximum); // "×3–5"
std::string ProgressText(std::int64_t value, std::int64_t target);  // "250/1,000"
std::string DateText(std::int64_t utcSeconds);                      // "2026/3/1", or "1.3.2026".

} // namespace KSGameTools
