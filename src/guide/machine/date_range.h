// A period in UTC, of which either side may be open. As text: "2026-05-01 00:00:00Z~2026-05-08 00:00:00Z".
#pragma once

#include "coreobjects/records/small_tables.h"

#include <optional>

namespace Guides {

struct DateTimeRange
{
    std::optional<std::int64_t> Start; // In seconds since 1970; the first one inside.
    std::optional<std::int64_t> End;   // The first one after it.

    static DateTimeRange Parse(std::string_view text); // A text that isn't a range has neither side.
    static DateTimeRange Parse(const CoreObjects::GuideSchedule& record);
    std::string ToString() const;

    explicit operator bool() const { return Start || End; }
    bool IsBetween(std::int64_t time) const; // Never, without sides.
    bool IsOver(std::int64_t time) const;    // Always, without sides.

    // The same end, and the later one of both starts.
    static DateTimeRange Merge(const DateTimeRange& origin, const DateTimeRange& current);
    DateTimeRange PreventToday(std::int64_t now) const; // Starts at the next midnight, unless it starts later anyway.
};

} // namespace Guides
