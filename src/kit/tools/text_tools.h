// Small checks and conversions of UTF-8 text. The shipped game doesn't use them.
#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace KSCoreTools {

std::string TimeFtoS(float milliseconds); // "01:01:23": minutes, seconds, hundredths.
bool IsDigits(std::string_view text);     // Not when it is empty.
bool IsCantainChinese(std::string_view text);

// Groups from the right: 1234567, 3, "," gives "1,234,567".
std::string NumberToDotString(std::int64_t number, int groupSize, std::string_view separator);
std::string StringToDotString(std::string_view text, int groupSize, std::string_view separator);

// UTF-8 from the bytes of a text file: UTF-8, or UTF-16 where a byte order mark says so. The mark is dropped.
std::string GetTextWithoutBOM(std::string_view bytes);

} // namespace KSCoreTools

namespace WLExtensions {

std::vector<int> ToIntArray(const std::vector<std::string>& texts); // Throws on an entry that isn't an integer.

} // namespace WLExtensions

namespace ApplicationUtility {

int HexToDecimal(char digit);            // 15 for a non-digit.
char DecimalToHexChar(int number);       // 'f' above 15.
Color ParseColor(std::string_view text); // "ff8000"; white when it is shorter.
std::string CreateUniqueHexID(int length);
// The HMAC-SHA-256 of the ASCII texts, in hexadecimal. Any other character counts as a question mark.
std::string GetSHA256(std::string_view data, std::string_view key);

} // namespace ApplicationUtility
