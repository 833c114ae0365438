#include "datacenters/activities.h"

#include "base/dates.h"
#include "base/format.h"
#include "base/log.h"
#include "coreobjects/records/chests.h"
#include "datacenters/data_center.h"

#include <algorithm>
#include <optional>

namespace {

struct SActivityDate
{
    std::int64_t StartDate;
    std::int64_t EndDate;
};

// A row that lacks one of its dates is logged.
template <class Row> std::optional<SActivityDate> ActivityDates(const Row& row, std::string_view name)
{
    const auto start = Dates::ParseUtc(row.StartDate());
    const auto end = Dates::ParseUtc(row.EndDate());
    if (start && end)
        return SActivityDate{*start, *end};
    Log::Error(Format("[{0}::_Reset] {1} date can't empty, id:{2}", Row::Category, name, row.SerialNumber()));
    return std::nullopt;
}

bool IsActivityRunning(const auto& activity, std::int64_t now)
{
    return activity.StartDate <= now && now < activity.EndDate;
}

} // namespace

namespace KSChestExtendsActivityDataCenter {

static SheetIndex s_Windows([] {
    std::multimap<int, SActivityDate> windows;
    for (const auto* const row : SheetRows<CoreObjects::ChestExtendsActivity>()) {
        if (const auto dates = ActivityDates(*row, "chest extends activity"))
            windows.emplace(row->Type(), *dates);
    }
    return windows;
});

bool InDate(int type, std::int64_t now)
{
    const auto [first, last] = s_Windows->equal_range(type);
    return std::any_of(first, last, [now](const auto& window) { return IsActivityRunning(window.second, now); });
}

} // namespace KSChestExtendsActivityDataCenter

namespace KSZodiacActivityDataCenter {

static SheetIndex s_Calendar([] {
    std::vector<SZodiacData> calendar;
    for (const auto* const row : SheetRows<CoreObjects::ZodiacActivity>()) {
        if (const auto dates = ActivityDates(*row, "zodiac activity"); dates && row->Item().First() != CoreID::Empty)
            calendar.push_back({row->Item().First(), row->ShopPrefab(), row->SkyboxPrefab(), row->TimerTexture(),
                                dates->StartDate, dates->EndDate, row->Repeats()});
    }
    return calendar;
});

std::optional<SZodiacData> GetZodiacData(std::int64_t now)
{
    for (SZodiacData activity : *s_Calendar) {
        const std::int64_t length = activity.EndDate - activity.StartDate;
        if (activity.Repeats && length > 0 && now >= activity.EndDate) {
            activity.StartDate = now - (now - activity.StartDate) % length;
            activity.EndDate = activity.StartDate + length;
        }
        if (IsActivityRunning(activity, now))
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
    return type == EGameType::ProtectedNormalGame && std::ranges::any_of(*s_Drops, isNormal) ? EGameType::NormalGame
                                                                                             : type;
}

std::vector<const SDropInfo*> GetActivityDropInfo(EGameType type, std::int64_t now)
{
    std::vector<const SDropInfo*> running;
    type = EffectiveType(type, now);
    for (const SDropInfo& drop : *s_Drops) {
        if (drop.Type == type && drop.StartDate <= now && now <= drop.EndDate)
            running.push_back(&drop);
    }
    return running;
}

const SDropInfo* GetNextActivityDropInfo(std::int64_t now)
{
    const SDropInfo* next = nullptr;
    for (const SDropInfo& drop : *s_Drops) {
        const bool isAhead = now < drop.StartDate && now < drop.EndDate && EffectiveType(drop.Type, now) == drop.Type;
        if (isAhead && (!next || drop.StartDate < next->StartDate))
            next = &drop;
    }
    return next;
}

} // namespace KSDropDataCenter
