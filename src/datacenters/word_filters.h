// The profanity filter: finds and masks forbidden words in player-written text.
#pragma once

#include <string>
#include <string_view>

// By the table's keywords, which are written in lower case.
namespace KSFilterWordDataCenter {

bool IsMatch(std::string_view text);

// Masks each character of every keyword.
std::string Replace(std::string_view text, std::string_view mask);

} // namespace KSFilterWordDataCenter

// By POSIX extended regular expressions, ignoring case: those of the table's column "global", then those of the column
// named like the locale. Without global ones nothing matches.
namespace KSRegexFilterDataCenter {

constexpr std::string_view GLOBAL = "global";

bool IsRegexMatch(const std::string& text, std::string_view locale);

// Replaces each match by one "*".
std::string RegexReplace(std::string text, std::string_view locale);

} // namespace KSRegexFilterDataCenter
