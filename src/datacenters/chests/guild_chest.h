// The guild chest: when its periods run, and who has taken part. Times are in epoch seconds.
#pragma once

#include "coreobjects/records/player/account.h"
#include "coreobjects/records/player/guilds.h"

#include <map>
#include <string>
#include <string_view>

namespace KSGuildChestDataCenter {

bool HasReward(const CoreObjects::Account& account);

// What one member has in a guild's ChestRecord.
struct Share
{
    int Crowns = 0; // Given in this period.
    int Reward = 0; // The level whose reward is waiting, as the serial of its row. It can be of an earlier period.
};
std::map<std::int64_t, Share> SharesOf(std::string_view chestRecord); // By account serial.
std::string ToChestRecord(const std::map<std::int64_t, Share>& shares);

// Crowns by account serial: in the player's guild, or in any guild's ChestRecord.
std::map<std::int64_t, int> GetJoinedInfo(const CoreObjects::Account& account);
std::map<std::int64_t, int> GetJoinedInfo(std::string_view chestRecord);

// The first schedule that has a period ahead, or null.
CoreObjects::GuildChest* GetNextGuildChest(std::int64_t now);

struct Period
{
    std::int64_t Start = 0;
    std::int64_t End = 0;

    bool operator==(const Period&) const = default;
};
Period GetNextStartNEndDate(const CoreObjects::GuildChest& schedule, std::int64_t now);

// The schedule whose period is running; a null one when there is none.
struct RunningChest
{
    const CoreObjects::GuildChest* Schedule = nullptr;
    Period When;
};
RunningChest GetRunningChest(std::int64_t now);
// The same, unless the guild has begun it: the server only does that once somebody asks for the guild.
RunningChest GetUnbegunChest(const CoreObjects::Guild& guild, std::int64_t now);

// The start of the period with that end.
std::int64_t GetCurrentStartDate(const CoreObjects::GuildChest& schedule, std::int64_t end);

// Dates::Earliest when no period is upcoming.
std::int64_t GetNextActivityStartDate(std::int64_t now);

} // namespace KSGuildChestDataCenter
