// Line break opportunities, by the rules of each script.
#pragma once

#include <string_view>
#include <vector>

// One a character: whether a line may end behind it.
std::vector<bool> FindLineBreaks(std::u32string_view text);

// Whether a word that is longer than a line may be parted before this character, as far as its letters are concerned.
bool MayPartWord(std::u32string_view text, std::size_t before);
