#include "datacenters/guilds/guild_settings.h"

#include "base/numbers.h"
#include "base/strings.h"
#include "datacenters/plain_line.h"

namespace {

bool IsPicture(std::string_view name, std::string_view prefix, int count)
{
    if (!name.starts_with(prefix))
        return false;
    const std::string number(name.substr(prefix.size()));
    const std::optional<std::int32_t> value = Numbers::ParseInt32(number);
    return value && *value >= 1 && *value <= count && number == std::to_string(*value);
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

bool IsLine(std::string_view text) { return IsPlainLine(text, 1, MaxLineLength); }

bool IsEmblem(std::string_view background, std::string_view front)
{
    return IsPicture(background, "GB_", BackgroundCount) && IsPicture(front, "GF_", FrontCount);
}

} // namespace GuildSettings
