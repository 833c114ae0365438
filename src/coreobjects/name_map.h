// A string-keyed hash map with heterogeneous lookup.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

namespace KESTOVA::CoreObjects {

struct NameHash : std::hash<std::string_view>
{
    using is_transparent = void;
};

template <class T> using NameMap = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

} // namespace KESTOVA::CoreObjects
