#include "datacenters/plain_line.h"

#include "base/strings.h"

#include <algorithm>

static bool BreaksLayout(char32_t character)
{
    return character < 0x20 || (character >= 0x7f && character <= 0x9f) ||
           (character >= 0x2028 && character <= 0x202e) || (character >= 0x2066 && character <= 0x2069);
}

bool IsPlainLine(std::string_view text, std::size_t minLength, std::size_t maxLength)
{
    const std::u32string characters = Strings::ToCodePoints(text);
    return characters.size() >= minLength && characters.size() <= maxLength &&
           std::ranges::none_of(characters, BreaksLayout);
}
