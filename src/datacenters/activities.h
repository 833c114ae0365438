// The time-limited activities: extras in chests, the zodiac, and drops after matches. Times are in epoch seconds.
#pragma once

#include "base/dates.h"
#include "coreobjects/records/calendar.h"

#include <optional>
#include <vector>

// The dates of a row, in epoch seconds.
struct ActivityPeriod
{
    std::int64_t Start = 0;
    std::int64_t End = 0; // exclusive

    // Nullopt if one of its dates is missing.
    static std::optional<ActivityPeriod> Of(const auto& row)
    {
        const auto start = Dates::ParseUtc(row.StartDate()), end = Dates::ParseUtc(row.EndDate());
        return start && end ? std::optional(ActivityPeriod{*start, *end}) : std::nullopt;
    }
    bool IsRunning(std::int64_t now) const { return Start <= now && now < End; }
};

// A calendar that has run out starts over, on the same days of the year. Returns the time in its first run to which
// this one corresponds. The periods are the second halves of pairs.
std::int64_t StartOver(std::int64_t now, ActivityPeriod wholeCalendar);
std::int64_t StartOver(std::int64_t now, const auto& periods)
{
    ActivityPeriod whole{now, now};
    for (bool isFirst = true; const auto& [key, period] : periods) {
        whole.Start = isFirst ? period.Start : std::min(whole.Start, period.Start);
        whole.End = std::exchange(isFirst, false) ? period.End : std::max(whole.End, period.End);
    }
    return StartOver(now, whole);
}

namespace KSChestExtendsActivityDataCenter {

constexpr int ThreeWinActivity = 1; // The star chest also holds fragments of the running zodiac.

// Whether a chest activity of the type is running. The end is exclusive.
bool InDate(int type, std::int64_t now);

} // namespace KSChestExtendsActivityDataCenter

namespace KSZodiacActivityDataCenter {

struct SZodiacData
{
    CoreID ItemCID;
    std::string ShopPrefab;
    std::string SkyboxPrefab;
    std::string TimerTexture;
    std::int64_t StartDate = 0;
    std::int64_t EndDate = 0; // exclusive
    bool Repeats = false;
};

// The running activity, the first one of several, and the item that it features, or the empty id.
std::optional<SZodiacData> GetZodiacData(std::int64_t now);
CoreID GetZodiac(std::int64_t now);

} // namespace KSZodiacActivityDataCenter

namespace KSDropDataCenter {

using SDropItem = CoreObjects::Drop::Group;

struct SDropInfo
{
    CoreID Name;
    std::string Icon;
    CoreObjects::EGameType Type = {};
    int Notice = 0;
    std::int64_t StartDate = 0;
    std::int64_t EndDate = 0; // inclusive
    std::vector<SDropItem> Drops;
};

// Those that are running for a kind of match.
std::vector<const SDropInfo*> GetActivityDropInfo(CoreObjects::EGameType type, std::int64_t now);

// The one that starts next, or null.
const SDropInfo* GetNextActivityDropInfo(std::int64_t now);

} // namespace KSDropDataCenter
