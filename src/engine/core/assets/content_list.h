// Finds assets whose names no content refers to, for tools that show all of them.
#pragma once

#include "engine/core/assets/asset.h"

namespace Content {

// The sorted paths of all mounted files that begin with this.
std::vector<std::string> List(std::string_view beginning);

// The names of all assets of a kind.
template <class T> std::vector<std::string> Names()
{
    const std::size_t folder = T::Folder.size() + 1;
    std::vector<std::string> names;
    for (const std::string& path : List(std::string(T::Folder) + "/"))
        if (path.ends_with(T::Ending))
            names.push_back(path.substr(folder, path.size() - folder - T::Ending.size()));
    return names;
}

} // namespace Content
