// Lists of whole numbers that tables keep as one text.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace NumberLists {

// "101": what is no number counts as -1, which no record has.
std::int32_t Serial(std::string_view text);

// "101 205": serials with blanks between them.
std::vector<std::int32_t> Serials(std::string_view text);

// "10,20,40": a value for each place. One that is missing or no number is 0, so that the others keep their places.
std::vector<std::int32_t> Values(std::string_view text);

// The value of a place, counted from 0. Lists may be shorter than what they are read for.
std::int32_t ValueAt(const std::vector<std::int32_t>& values, int place, std::int32_t otherwise = 0);

} // namespace NumberLists
