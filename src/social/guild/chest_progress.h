// How far a guild has filled its chest in the current period: the guild's own record has it, and the view of any guild.
#pragma once

#include "datacenters/data_center.h"

#include <string>

class GuildChestProgress
{
public:
    template <class GuildRecord>
    explicit GuildChestProgress(const GuildRecord& guild)
        : Period(ResolveID<CoreObjects::GuildChest>(guild.ChestConfig().First())), Levels(ParseConfig(Period)),
          ChestLevel(guild.ChestLevel()), ChestCount(guild.ChestCount())
    {
    }
    GuildChestProgress(std::vector<const CoreObjects::GuildChest*> levels, int level, int count)
        : Levels(std::move(levels)), ChestLevel(level), ChestCount(count)
    {
    }

    int TotalCrowns() const;
    const CoreObjects::GuildChest* CurrentLevel() const; // Null when there is none.
    bool IsFull() const;
    float Fill() const;       // Of the current level, from 0 to 1.
    std::string Step() const; // The filled levels of all: "2/3".

    const CoreObjects::GuildChest* Period = nullptr; // Null: the guild has no chest.
    std::vector<const CoreObjects::GuildChest*> Levels;
    int ChestLevel = 0, ChestCount = 0;

private:
    static std::vector<const CoreObjects::GuildChest*> ParseConfig(const CoreObjects::GuildChest* period);
};
