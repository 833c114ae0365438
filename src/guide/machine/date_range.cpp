/*
 * Reads periods from text or a schedule record and compares them with a time in epoch seconds. The
 * start is inside a period and the end is not; a missing side leaves it open there.
 */
#include "guide/machine/date_range.h"

#include "base/dates.h"
#include "base/strings.h"

#include <algorithm>

namespace Guides {

DateTimeRange DateTimeRange::Parse(std::string_view text)
{
    // Without a '~', the whole text is the start and the end stays empty.
    const std::size_t middle = std::min(text.find('~'), text.size());
    const std::string_view from = Strings::Trim(text.substr(0, middle));
    const std::string_view to = Strings::Trim(text.substr(std::min(middle + 1, text.size())));
    const DateTimeRange range{Dates::ParseUtc(from), Dates::ParseUtc(to)};
    // A side that is given but can't be parsed voids both, so a mistyped end doesn't make a period
    // endless.
    const bool isValid = (from.empty() || range.Start) && (to.empty() || range.End);
    return isValid ? range : DateTimeRange{};
}

DateTimeRange DateTimeRange::Parse(const CoreObjects::GuideSchedule& record)
{
    return {Dates::ParseUtc(record.StartDate()), Dates::ParseUtc(record.EndDate())};
}

std::string DateTimeRange::ToString() const
{
    const auto text = [](std::int64_t time) { return Dates::ToText(time) + "Z"; };
    return (Start ? text(*Start) : "") + (End ? "~" + text(*End) : "");
}

bool DateTimeRange::IsBetween(std::int64_t time) const
{
    return *this && (!Start || time >= *Start) && (!End || time < *End);
}

bool DateTimeRange::IsOver(std::int64_t time) const { return End ? time >= *End : !Start; }

DateTimeRange DateTimeRange::Merge(const DateTimeRange& origin, const DateTimeRange& current)
{
    return {std::max(origin.Start, current.Start), origin.End}; // An unset optional is the lowest.
}

DateTimeRange DateTimeRange::PreventToday(std::int64_t now) const
{
    if (Start && *Start > now)
        return *this;
    const std::int64_t midnight = Dates::NextMidnight(now);
    // A period ending before midnight gets its end as start too, so IsBetween() holds at no time.
    return {End ? std::min(midnight, *End) : midnight, End};
}

} // namespace Guides
