// The shape of texts that a player writes and others read, such as names.
#pragma once

#include <string>
#include <string_view>

// Counts characters, and refuses those that break the layout of what stands around the text: control characters, line
// breaks, what overrides the writing direction, and piles of accents on one letter. Invisible characters don't count
// for the minimum, which is never reached by spaces alone.
bool IsPlainLine(std::string_view text, std::size_t minLength, std::size_t maxLength);

// Of several lines only the first few begin anew, as nobody should fill a window with empty ones. The rest follow them
// after spaces.
std::string WithFewLines(std::string text);
