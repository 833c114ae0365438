// How far a guild has filled its chest in the current period: the guild's own record has it, and the view of any guild.
#pragma once

#include "datacenters/data_center.h"

#include <string>

class GuildChestProgress
{
public:
    template <class GuildRecord>
    explicit GuildChestProgress(const GuildRecord& guild)
        : GuildChestProgress(ResolveID<CoreObjects::GuildChest>(guild.ChestConfig().First()), guild.ChestLevel(),
                             guild.ChestCount())
    {
    }
    GuildChestProgress(const CoreObjects::GuildChest* period, int level, int count)
        : Period(period), Levels(ParseConfig(period)), ChestLevel(level), ChestCount(count)
    {
    }

    int TotalCrowns() const;
    const CoreObjects::GuildChest* CurrentLevel() const; // Null when there is none.
    bool IsFull() const;
    int FullLevels() const;
    float Fill() const;       // Of the current level, from 0 to 1.
    std::string Step() const; // The filled levels of all: "2/3".

    const CoreObjects::GuildChest* Period = nullptr; // Null: the guild has no chest.
    std::vector<const CoreObjects::GuildChest*> Levels;
    int ChestLevel = 0, ChestCount = 0;

private:
    static std::vector<const CoreObjects::GuildChest*> ParseConfig(const CoreObjects::GuildChest* period);
};
