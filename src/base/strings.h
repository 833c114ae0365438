// Helpers for UTF-8 text.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Strings {

std::string_view Trim(std::string_view text);
std::string WithoutWhiteSpace(std::string_view text); // of any script

// Every part, empty ones included; an empty text is one empty part. The parts are views into the given text.
std::vector<std::string_view> Split(std::string_view text, char separator);

std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string Replace(std::string_view text, std::string_view what, std::string_view by);

// ASCII letters only: for names and keys, not for what a player reads.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

// The same text with each invalid sequence replaced by U+FFFD.
std::string ValidUtf8(std::string_view bytes);

std::u32string ToCodePoints(std::string_view text);
std::string FromCodePoints(std::u32string_view codePoints);

// The longest prefix of at most that many bytes that doesn't split a code point.
std::string_view CutAtCharacter(std::string_view text, std::size_t maxBytes);

} // namespace Strings
