/*
 * Works out when the guild chest's periods run, and reads and writes the crowns and rewards kept
 * for a guild's members. WholeActivity() and PeriodLength() turn a schedule row into times, on
 * which the look-ups for the running and the coming period are built. Rows are tried in sheet
 * order and the first match wins, so the order matters where schedules overlap. The ChestRecord's
 * text passes through SharesOf() and ToChestRecord(), which have to agree on its layout.
 */
#include "datacenters/chests/guild_chest.h"

#include "base/dates.h"
#include "base/format.h"
#include "base/numbers.h"
#include "base/strings.h"
#include "coreobjects/number_lists.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"

#include <algorithm>
#include <limits>

namespace KSGuildChestDataCenter {

using CoreObjects::GuildChest;

static std::string ChestRecordOf(const CoreObjects::Account& account)
{
    const auto* const guild = ResolveID<CoreObjects::Guild>(account.BelongGuild().First());
    return guild ? guild->ChestRecord() : "";
}

static Period WholeActivity(const GuildChest& schedule)
{
    // A date for which ParseUtc() gives nothing leaves that side of the activity open.
    return {Dates::ParseUtc(schedule.StartDate()).value_or(Dates::Earliest),
            Dates::ParseUtc(schedule.EndDate()).value_or(Dates::Latest)};
}

// 0: the whole activity is one period.
static std::int64_t PeriodLength(const GuildChest& schedule)
{
    if (schedule.Duration() > 0)
        return schedule.Duration();
    // A weekday schedule without a duration of its own runs for one day from midnight.
    return schedule.Day().empty() ? 0 : Dates::SecondsPerDay;
}

// The first midnight of one of the weekdays on a later date than the time.
static std::int64_t NextWeekdayMidnight(std::int64_t time, const std::string& weekdays)
{
    std::int64_t next = Dates::Latest;
    for (const int weekday : NumberLists::Values(weekdays)) {
        const int days = weekday - Dates::Weekday(time);
        // The time's own weekday counts as a week ahead. From weekday 3, the list 1,5 gives 5 and
        // 2 days, so the midnight 2 days on wins; 3 itself would give 7. An empty list leaves
        // Dates::Latest.
        next = std::min(next, Dates::StartOfDay(time) + (days > 0 ? days : days + 7) * Dates::SecondsPerDay);
    }
    return next;
}

bool HasReward(const CoreObjects::Account& account)
{
    return JsonText(ChestRecordOf(account))[std::to_string(account.SerialNumber())][1].Int() > 0;
}

std::map<std::int64_t, Share> SharesOf(std::string_view chestRecord)
{
    std::map<std::int64_t, Share> shares;
    for (const auto& [key, entry] : JsonText(chestRecord).Members()) {
        // Keys that aren't integers are dropped, so they are lost if the result is written back.
        if (const auto member = Numbers::ParseInt64(key))
            shares[*member] = {entry[0].Int(), entry[1].Int()};
    }
    return shares;
}

std::string ToChestRecord(const std::map<std::int64_t, Share>& shares)
{
    std::vector<std::string> members;
    members.reserve(shares.size());
    // Member 12 with 30 crowns and reward 2 becomes "12":[30,2]. SharesOf() and HasReward() read
    // the two numbers by position.
    for (const auto& [member, share] : shares)
        members.push_back(Format("\"{0}\":[{1},{2}]", member, share.Crowns, share.Reward));
    return "{" + Strings::Join(members, ",") + "}";
}

std::map<std::int64_t, int> GetJoinedInfo(const CoreObjects::Account& account)
{
    return GetJoinedInfo(ChestRecordOf(account));
}

std::map<std::int64_t, int> GetJoinedInfo(std::string_view chestRecord)
{
    std::map<std::int64_t, int> crowns;
    for (const auto& [member, share] : SharesOf(chestRecord))
        crowns[member] = share.Crowns;
    return crowns;
}

GuildChest* GetNextGuildChest(std::int64_t now)
{
    return FindRow<GuildChest>([now](const GuildChest& schedule) {
        if (schedule.Type() != CoreObjects::EGuildChestType::Config || schedule.ReferenceID().empty())
            return false;
        const Period activity = WholeActivity(schedule);
        // Once the activity has begun, only a weekday schedule can have another period ahead, as
        // one without days has a single period.
        return now < activity.Start ||
               (!schedule.Day().empty() && NextWeekdayMidnight(now, schedule.Day()) <= activity.End);
    });
}

Period GetNextStartNEndDate(const GuildChest& schedule, std::int64_t now)
{
    Period period = WholeActivity(schedule);
    if (!schedule.Day().empty())
        period.Start = NextWeekdayMidnight(std::max(now, period.Start), schedule.Day());
    if (const std::int64_t length = PeriodLength(schedule))
        period.End = period.Start + length;
    return period;
}

RunningChest GetRunningChest(std::int64_t now)
{
    for (const GuildChest* const schedule : SheetRows<GuildChest>()) {
        if (schedule->Type() != CoreObjects::EGuildChestType::Config || schedule->ReferenceID().empty())
            continue;
        const Period activity = WholeActivity(*schedule);
        const std::int64_t length = PeriodLength(*schedule);
        std::vector<std::int64_t> starts;
        if (schedule->Day().empty())
            starts.push_back(activity.Start);
        // Goes back to the latest such weekday, today included: on weekday 1, an entry of 5 gives
        // (1 - 5 + 7) % 7 = 3 days back.
        for (const int weekday : NumberLists::Values(schedule->Day()))
            starts.push_back(Dates::StartOfDay(now) - (Dates::Weekday(now) - weekday + 7) % 7 * Dates::SecondsPerDay);
        for (const std::int64_t start : starts) {
            const Period period{start, length > 0 ? start + length : activity.End};
            // Only the start has to lie within the activity, so the last period may run past the
            // activity's end. The period's own end is exclusive.
            if (activity.Start <= start && start <= std::min(now, activity.End) && now < period.End)
                return {schedule, period};
        }
    }
    return {};
}

RunningChest GetUnbegunChest(const CoreObjects::Guild& guild, std::int64_t now)
{
    RunningChest running = GetRunningChest(now);
    running.When.End = std::min<std::int64_t>(running.When.End, std::numeric_limits<int>::max()); // As a guild has it.
    // A due date at or after the end of the running period means that the guild has begun it.
    return running.When.End > guild.ChestDueDate() ? running : RunningChest{};
}

std::int64_t GetCurrentStartDate(const GuildChest& schedule, std::int64_t end)
{
    const std::int64_t length = PeriodLength(schedule);
    return length > 0 ? end - length : WholeActivity(schedule).Start;
}

std::int64_t GetNextActivityStartDate(std::int64_t now)
{
    const GuildChest* const schedule = GetNextGuildChest(now);
    return schedule ? GetNextStartNEndDate(*schedule, now).Start : Dates::Earliest;
}

} // namespace KSGuildChestDataCenter
