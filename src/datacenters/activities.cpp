/*
 * Decides which time-limited activities run at a given moment. Each kind has its own index, built
 * from the sheet rows with usable dates, and the queries search that index. Chest activities
 * repeat as a whole calendar through StartOver, zodiac activities repeat one by one by their own
 * length, and drops don't repeat. The end of a period is exclusive for the first two but inclusive
 * for drops, so their comparisons can't be exchanged.
 */
#include "datacenters/activities.h"

#include "base/dates.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/chests.h"
#include "datacenters/data_center.h"

#include <algorithm>
#include <chrono>

namespace {

// A row that lacks one of its dates is logged.
template <class Row> std::optional<ActivityPeriod> CheckedPeriod(const Row& row, std::string_view name)
{
    const auto period = ActivityPeriod::Of(row);
    if (!period)
        Log::Error(Format("[{0}::_Reset] {1} date can't empty, id:{2}", Row::Category, name, row.SerialNumber()));
    return period;
}

std::int64_t AddYears(std::int64_t time, int years)
{
    using namespace std::chrono;
    const sys_seconds moment{seconds(time)};
    // The time of day is split off, so that only the date moves and the clock time is added back
    // unchanged.
    const sys_days day = floor<days>(moment);
    year_month_day date = year_month_day(day) + std::chrono::years(years);
    // Only 29 February can become invalid here; it moves to the last day of that month.
    if (!date.ok())
        date = date.year() / date.month() / last;
    return (sys_days(date) + (moment - day)).time_since_epoch().count();
}

} // namespace

std::int64_t StartOver(std::int64_t now, ActivityPeriod wholeCalendar)
{
    int years = 1;
    // The calendar is rounded up to whole years, at least one, so that a repeat keeps its days of
    // the year. A calendar of 15 months repeats every 2 years.
    while (AddYears(wholeCalendar.Start, years) < wholeCalendar.End)
        ++years;
    // With those 15 months, a time 38 months after the start goes back 24 months, to month 14. A
    // time before the end of the first run stays as it is.
    while (now >= AddYears(wholeCalendar.Start, years))
        now = AddYears(now, -years);
    return now;
}

namespace KSChestExtendsActivityDataCenter {

static SheetIndex s_Periods([] {
    // A multimap, because several periods can share a type.
    std::multimap<int, ActivityPeriod> periods;
    for (const auto* const row : SheetRows<CoreObjects::ChestExtendsActivity>()) {
        if (const auto period = CheckedPeriod(*row, "chest extends activity"))
            periods.emplace(row->Type(), *period);
    }
    return periods;
});

bool InDate(int type, std::int64_t now)
{
    // The whole calendar sets the repeat, not just the periods of this type, so all types stay in
    // step.
    const std::int64_t time = StartOver(now, *s_Periods);
    const auto [first, last] = s_Periods->equal_range(type);
    return std::any_of(first, last, [time](const auto& period) { return period.second.IsRunning(time); });
}

} // namespace KSChestExtendsActivityDataCenter

namespace KSZodiacActivityDataCenter {

static SheetIndex s_Calendar([] {
    std::vector<SZodiacData> calendar;
    for (const auto* const row : SheetRows<CoreObjects::ZodiacActivity>()) {
        // A row without an item is left out even if its dates are fine, and without a log entry.
        if (const auto period = CheckedPeriod(*row, "zodiac activity"); period && row->Item().First() != CoreID::Empty)
            calendar.push_back({row->Item().First(), row->ShopPrefab(), row->SkyboxPrefab(), row->TimerTexture(),
                                period->Start, period->End, row->Repeats()});
    }
    return calendar;
});

std::optional<SZodiacData> GetZodiacData(std::int64_t now)
{
    // Taken by value, because the dates of a repeating activity are shifted below and the shared
    // index must keep the original ones.
    for (SZodiacData activity : *s_Calendar) {
        const std::int64_t length = activity.EndDate - activity.StartDate;
        // The length must be positive, or the remainder below would divide by zero.
        if (activity.Repeats && length > 0 && now >= activity.EndDate) {
            // Moves the start to the latest repeat: with start 100, end 110 and now 137, the
            // remainder is 7 and the period becomes 130 to 140.
            activity.StartDate = now - (now - activity.StartDate) % length;
            activity.EndDate = activity.StartDate + length;
        }
        if (activity.StartDate <= now && now < activity.EndDate)
            return activity;
    }
    return std::nullopt;
}

CoreID GetZodiac(std::int64_t now)
{
    const auto running = GetZodiacData(now);
    return running ? running->ItemCID : CoreID::Empty;
}

} // namespace KSZodiacActivityDataCenter

namespace KSDropDataCenter {

using CoreObjects::EGameType;

static SheetIndex s_Drops([] {
    std::vector<SDropInfo> drops;
    for (const auto* const row : SheetRows<CoreObjects::Drop>()) {
        // A drop needs an end and at least one group. A missing start counts as the earliest time,
        // so such a drop has already begun.
        const auto end = Dates::ParseUtc(row->EndDate());
        if (std::vector<SDropItem> groups = row->Groups(); end && !groups.empty())
            drops.push_back({row->Name().First(), row->Icon(), row->Type(), row->Notice(),
                             Dates::ParseUtc(row->StartDate()).value_or(Dates::Earliest), *end, std::move(groups)});
    }
    return drops;
});

// Protected matches share the activities of normal ones, as long as those have any that aren't over.
static EGameType EffectiveType(EGameType type, std::int64_t now)
{
    const auto isNormal = [now](const SDropInfo& drop) {
        return drop.Type == EGameType::NormalGame && now <= drop.EndDate;
    };
    // Activities that are still to come count too, so protected matches use the normal list even
    // before one of them starts.
    return type == EGameType::ProtectedNormalGame && std::ranges::any_of(*s_Drops, isNormal) ? EGameType::NormalGame
                                                                                             : type;
}

std::vector<const SDropInfo*> GetActivityDropInfo(EGameType type, std::int64_t now)
{
    std::vector<const SDropInfo*> running;
    type = EffectiveType(type, now);
    for (const SDropInfo& drop : *s_Drops) {
        // The pointers refer to elements of the index, so they are valid only as long as it isn't
        // rebuilt.
        if (drop.Type == type && drop.StartDate <= now && now <= drop.EndDate)
            running.push_back(&drop);
    }
    return running;
}

const SDropInfo* GetNextActivityDropInfo(std::int64_t now)
{
    const SDropInfo* next = nullptr;
    for (const SDropInfo& drop : *s_Drops) {
        // Drops for protected matches are skipped while the normal ones replace them, as players
        // wouldn't get them now.
        const bool isAhead = now < drop.StartDate && now < drop.EndDate && EffectiveType(drop.Type, now) == drop.Type;
        // With equal starts the earlier entry stays, because the comparison is strict.
        if (isAhead && (!next || drop.StartDate < next->StartDate))
            next = &drop;
    }
    return next;
}

} // namespace KSDropDataCenter
