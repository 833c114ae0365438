/*
 * Turns number texts into integers, putting a fallback value in place of a part that doesn't
 * parse.
 */
#include "coreobjects/number_lists.h"

#include "base/numbers.h"
#include "base/strings.h"

namespace NumberLists {

std::int32_t Serial(std::string_view text) { return Numbers::ParseInt32(text).value_or(-1); }

std::vector<std::int32_t> Serials(std::string_view text)
{
    std::vector<std::int32_t> serials;
    for (const std::string_view part : Strings::Split(text, ' ')) {
        // Doubled spaces leave empty parts, which would otherwise become serials of -1.
        if (!part.empty())
            serials.push_back(Serial(part));
    }
    return serials;
}

std::vector<std::int32_t> Values(std::string_view text)
{
    std::vector<std::int32_t> values;
    // An empty text means no values at all, not a single 0.
    if (text.empty())
        return values;
    for (const std::string_view part : Strings::Split(text, ','))
        values.push_back(Numbers::ParseInt32(part).value_or(0));
    return values;
}

std::int32_t ValueAt(const std::vector<std::int32_t>& values, int place, std::int32_t otherwise)
{
    // For 10, 20, 40, place 2 gives 40 and place 3 the fallback.
    return place >= 0 && place < std::ssize(values) ? values[place] : otherwise;
}

} // namespace NumberLists
