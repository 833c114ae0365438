// Parses integer lists that tables store as one string.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace NumberLists {

// "101"; a non-number gives -1, which no record has.
std::int32_t Serial(std::string_view text);

// "101 205": space-separated serials.
std::vector<std::int32_t> Serials(std::string_view text);

// "10,20,40". A missing or unparsable value is 0, so that the others keep their indexes.
std::vector<std::int32_t> Values(std::string_view text);

// The value at a 0-based index. Safe for lists that are too short.
std::int32_t ValueAt(const std::vector<std::int32_t>& values, int place, std::int32_t otherwise = 0);

} // namespace NumberLists
