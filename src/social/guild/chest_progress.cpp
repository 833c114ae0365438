#include "social/guild/chest_progress.h"

#include "base/format.h"

#include <algorithm>

using CoreObjects::GuildChest;

std::vector<const GuildChest*> GuildChestProgress::ParseConfig(const GuildChest* period)
{
    std::vector<const GuildChest*> levels;
    if (period)
        for (const GuildChest* const level : ResolveAll<GuildChest>(period->ReferenceID()))
            levels.push_back(level);
    return levels;
}

int GuildChestProgress::TotalCrowns() const
{
    if (ChestLevel < 0)
        return 0;
    int crowns = CurrentLevel() ? ChestCount : 0;
    for (int i = 0; i < std::min<int>(ChestLevel, std::ssize(Levels)); ++i)
        crowns += Levels[i]->Max();
    return crowns;
}

const GuildChest* GuildChestProgress::CurrentLevel() const
{
    return ChestLevel >= 0 && ChestLevel < std::ssize(Levels) ? Levels[ChestLevel] : nullptr;
}

// The last level stays the current one once it is full.
bool GuildChestProgress::IsFull() const
{
    return !Levels.empty() && (ChestLevel >= std::ssize(Levels) ||
                               (CurrentLevel() == Levels.back() && ChestCount >= Levels.back()->Max()));
}

float GuildChestProgress::Fill() const
{
    const GuildChest* const level = CurrentLevel();
    if (!level || level->Max() <= 0)
        return IsFull() ? 1 : 0;
    return std::clamp(static_cast<float>(ChestCount) / static_cast<float>(level->Max()), 0.0f, 1.0f);
}

int GuildChestProgress::FullLevels() const { return IsFull() ? static_cast<int>(std::ssize(Levels)) : ChestLevel; }

std::string GuildChestProgress::Step() const { return Format("{0}/{1}", FullLevels(), std::ssize(Levels)); }
