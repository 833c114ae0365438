// A persistent key/value store on this device. Not for secrets, see credentials.h.
#pragma once

#include "base/files.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace StoredSettings {

// Loads the values from the folder and persists them there. Without a folder they are kept in memory only.
void Open(const Files::Path& folder);
const Files::Path& Folder(); // The data folder; empty when there is none.

bool Has(std::string_view key);

// The fallback is returned if the key is missing or holds another type.
std::int64_t Int(std::string_view key, std::int64_t fallback = 0);
float Float(std::string_view key, float fallback = 0);
bool Bool(std::string_view key, bool fallback = false);
std::string Text(std::string_view key, std::string_view fallback = {});

void SetInt(std::string_view key, std::int64_t value);
void SetFloat(std::string_view key, float value);
void SetBool(std::string_view key, bool value);
void SetText(std::string_view key, std::string_view value);
void Delete(std::string_view key);
void DeleteAll(std::string_view prefix); // All keys that begin with it.

// Schedules one write at the end of the frame, however often it is called. Unsaved changes are written when the world
// ends.
void Save();

// For a program that is being paused: there may be no further frame.
void SaveNow();

} // namespace StoredSettings
