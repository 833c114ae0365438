// Small secrets by name, such as the code that logs this device in. They are encrypted on disk and appear in no log.
// The key is stored in the desktop's key ring or, where none runs, in a file of its own that only the owner can read.
// Every file has a backup copy beside it, from which it is repaired.
#pragma once

#include "base/files.h"

#include <string>
#include <string_view>

namespace Credentials {

// Loads the secrets from the folder and persists them there. Without a folder they are kept in memory only.
void Open(const Files::Path& folder);

enum class Status
{
    Readable,
    NoFile,
    // In these two states nothing is written, so that the files can still be rescued.
    NoKey,  // There is no key file, and the key ring is locked, absent or empty.
    Damaged // The key doesn't decrypt the file: one of them has changed.
};
Status CurrentStatus();
const Files::Path& Folder();

// Reads the folder again.
void Retry();
// Only when the player has agreed: moves the files into a subfolder, and starts without secrets.
void Reset();

// Each server has secrets of its own. The calls below apply to this one, until the next Open().
void UseServer(std::string server);

// Empty when there is none.
std::string Get(std::string_view name);

// Both write to disk immediately.
void Set(std::string_view name, std::string_view secret);
void Delete(std::string_view name);

// Tries again if the last write has failed. False: the next start won't know the latest secrets.
bool IsSaved();

} // namespace Credentials
