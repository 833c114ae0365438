/*
 * Looks up names in comma-separated lists, which is how enumerators become the texts that are
 * sent.
 */
#include "app/analytics/analytics_enums.h"

#include "base/strings.h"

std::string NameInList(std::string_view list, int number, int first)
{
    const std::vector<std::string_view> names = Strings::Split(list, ',');
    // A number below first wraps to a huge index and fails the range check.
    const auto place = static_cast<std::size_t>(std::int64_t{number} - first);
    return place < names.size() ? std::string(Strings::Trim(names[place])) : std::to_string(number);
}
