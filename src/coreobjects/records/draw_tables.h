// The weighted draw tables from which the map's spawns are drawn: many categories with the same fields.
#pragma once

#include "coreobjects/record_class.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>

namespace CoreObjects {

// A string literal as a template argument.
template <std::size_t Size> struct CategoryName
{
    char Text[Size];
    consteval CategoryName(const char (&text)[Size]) { std::ranges::copy(text, Text); }
};

// One entry of the table Name, as in DrawTable<"GashaponBoss">. The categories are listed in draw_tables.cpp.
template <CategoryName Name> class DrawTable : public CoreObject
{
    RECORD_OF_CATEGORY(DrawTable, Name.Text)
    FIELD(std::string, CoreID, SerialsOf("Mission")) // the record that the entry yields, as "Mission:12"
    FIELD(int, Probability)                          // its weight; below 1 it is never drawn
};

} // namespace CoreObjects
