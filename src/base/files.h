// Whole-file reads and atomic writes.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Files {

using Path = std::filesystem::path;

// Nullopt if the file is missing or unreadable.
std::optional<std::string> Read(const Path& file);

// Atomic write: a temporary file is renamed over the target, so a reader or a crash never sees half a file. Creates the
// folder. Logs an error and returns false on failure.
bool Write(const Path& file, std::string_view bytes);

// The same, readable by the owner only.
bool WritePrivate(const Path& file, std::string_view bytes);

// Renames a file that was written in pieces, as atomically as Write().
bool Finish(const Path& written, const Path& file);

} // namespace Files
