// Small secrets by name, such as the code that logs this device in. They are encrypted on disk and appear in no log.
// The key lies in the desktop's key ring or, where none runs, in a file of its own that only the owner can read.
#pragma once

#include "base/files.h"

#include <string>
#include <string_view>

namespace Credentials {

// Reads what the folder holds and keeps it there from now on. Without a folder they last as long as the program.
void Open(const Files::Path& folder);

// Empty when there is none.
std::string Get(std::string_view name);

// Both write at once.
void Set(std::string_view name, std::string_view secret);
void Delete(std::string_view name);

} // namespace Credentials
