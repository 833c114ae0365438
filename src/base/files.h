// Whole files in one call.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Files {

using Path = std::filesystem::path;

// None when the file isn't there or can't be read.
std::optional<std::string> Read(const Path& file);

// Writes a temporary file beside the target and renames it over it, so that a reader or a crash never meets half a
// file. Makes the folder. False, with an error in the log, when that fails.
bool Write(const Path& file, std::string_view bytes);

// The same, readable by the owner only.
bool WritePrivate(const Path& file, std::string_view bytes);

// Gives a file that was written piece by piece its final name, as safely as Write().
bool Finish(const Path& written, const Path& file);

} // namespace Files
