// The time-limited activities: extras in chests, the zodiac, and drops after matches. Times are in epoch seconds.
#pragma once

#include "coreobjects/records/calendar.h"

#include <optional>
#include <vector>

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
