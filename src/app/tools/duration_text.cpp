/*
 * Splits a duration into days, hours, minutes and seconds, skips leading units that are 0 and
 * writes the first one left, possibly with its successor. For 9000 seconds the counts are 0, 2, 30
 * and 0, which gives hours and minutes.
 */
#include "app/tools/duration_text.h"

#include "base/dates.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "kit/localization.h"

#include <algorithm>

std::string KSGameTools::TimeSpan2String(std::int64_t seconds, bool single, std::string_view format)
{
    seconds = std::max<std::int64_t>(seconds, 0);
    // The extra 0 at the end lets seconds have a next unit to test.
    const std::int64_t counts[] = {seconds / Dates::SecondsPerDay, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60,
                                   0};
    constexpr int textIDs[] = {KSGlobalString::TIME_FORMAT6, KSGlobalString::TIME_FORMAT4, KSGlobalString::TIME_FORMAT5,
                               KSGlobalString::TIME_FORMAT3};
    const auto text = [&](std::size_t unit) { return Format(WLLocalization::Get(textIDs[unit]), counts[unit]); };

    std::size_t unit = 0;
    // Stops at seconds even if they are 0, so an empty duration still has a text.
    while (unit + 1 < std::size(textIDs) && counts[unit] == 0)
        ++unit;
    return single || counts[unit + 1] == 0 ? text(unit) : Format(format, text(unit), text(unit + 1));
}
