// Codes that let somebody in.
#pragma once

#include <string>

// Nobody guesses it.
std::string MakeCode();
