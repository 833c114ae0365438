// Random login codes and tokens.
#pragma once

#include <string>

// Nobody guesses it.
std::string MakeCode();
