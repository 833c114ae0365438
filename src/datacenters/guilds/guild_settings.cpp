#include "datacenters/guilds/guild_settings.h"

#include "base/numbers.h"
#include "base/strings.h"

#include <algorithm>

namespace {

bool IsPicture(std::string_view name, std::string_view prefix, int count)
{
    if (!name.starts_with(prefix))
        return false;
    const std::string number(name.substr(prefix.size()));
    const std::optional<std::int32_t> value = Numbers::ParseInt32(number);
    return value && *value >= 1 && *value <= count && number == std::to_string(*value);
}

// Control characters, line breaks, and what overrides the writing direction.
bool BreaksLayout(char32_t character)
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

} // namespace

namespace GuildSettings {

bool IsName(std::string_view name)
{
    return IsPlainLine(name, MinNameLength, MaxNameLength) && name == Strings::Trim(name);
}

bool IsDescription(std::string_view text)
{
    return IsPlainLine(Strings::Replace(text, "\n", " "), 0, MaxDescriptionLength);
}

bool IsLine(std::string_view text) { return IsPlainLine(text, 1, MaxLineLength) && !Strings::Trim(text).empty(); }

bool IsEmblem(std::string_view background, std::string_view front)
{
    return IsPicture(background, "GB_", BackgroundCount) && IsPicture(front, "GF_", FrontCount);
}

} // namespace GuildSettings
