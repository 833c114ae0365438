// Line break opportunities, by the rules of each script.
#pragma once

#include <string_view>
#include <vector>

// One per character: whether a line may break after it.
std::vector<bool> FindLineBreaks(std::u32string_view text);

// Whether a word that is longer than a line may be split before this character, as far as its letters are concerned.
bool MaySplitWord(std::u32string_view text, std::size_t before);
