// Random login codes and tokens.
#pragma once

#include <string>

// Cryptographically random.
std::string MakeCode();
