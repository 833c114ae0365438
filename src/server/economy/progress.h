// Counts progress for achievements, daily and newbie tasks, and assigned missions. A feature reports what has happened
// where it happens, and needn't know which tasks depend on it:
//
//   CountProgress(player, Progress::Capture);
//   CountProgress(player, Progress::CardLevel, card.Lv());
//
// The tables name these in Achievement's Condition and Mission's Task. Every achievement gets its AchievementEntity at
// login, and daily tasks restart with the daily reset.
#pragma once

class ServerPlayer;
namespace CoreObjects {
class AchievementEntity;
}

enum class Progress
{
    // Events, which add up.
    Win,      // Any battle, with the deck in use. Also counts for the RandomDaily task.
    Campaign, // The first clear of a stage, besides Win.
    Capture,
    Supply,
    OpenChest, // One that the player opens: from a slot, a daily or streak chest, a bought one. Not every reward.
    CardLevelUp,
    SpecialAbility, // Activated.
    GuildDonate,    // Cards donated.
    Recommend,      // An invited player has reached arena 2.

    // High-water marks: the highest value counts.
    CardLevel,
    Trophy,
    CollectAlien // Grant() reports it.
};

void CountProgress(ServerPlayer& player, Progress progress, int amount = 1);

// Reports CollectAlien.
void CountOwnedAliens(ServerPlayer& player);

// Sets HasReward if Value has reached the target of the entity's level, and Done too if that is the last. Call it after
// a claim has raised the level, or after setting Value for a social task.
void UpdateAchievement(CoreObjects::AchievementEntity& entity);
