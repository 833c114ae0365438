// Tells whether a game and a server fit together. The build makes it from the code that both must share
// (cmake/SharedVersion.cmake), so nobody has to raise it, and it stays the same through changes that don't matter.
#pragma once

#include <string_view>

extern const std::string_view SharedVersion;
