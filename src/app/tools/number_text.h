// Numbers for the screen, with the separators of the player's language.
#pragma once

#include <cstdint>
#include <string>

namespace KSGameTools {

std::string NumberText(std::int64_t number); // "1,715", or "1.715" in German.
std::string DecimalText(double number);      // "3.8", or "3,8".

} // namespace KSGameTools
