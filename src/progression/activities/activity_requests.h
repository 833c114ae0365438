// Activities: achievements, daily and newbie tasks, the level-up window and the town's banner. This file has the
// achievement requests and window openers, which run in the lobby's slot.
#pragma once

#include "coreobjects/records/missions.h"
#include "engine/core/event.h"

namespace LobbyActivities {

void ShowActivity();       // On the first tab.
void ShowActivityWindow(); // With the tabs as they were left.

// Both take the serial of the AchievementEntity. A claim is sent once.
void AchievementReward(std::int64_t achievementID, CoreObjects::EAchievementType type);
void FinishAchievement(std::int64_t id); // Reports a visited page.

inline Event<std::int64_t, CoreObjects::EAchievementType> OnNetAchievementReward; // After a report: 0 and Once.

void RefreshBadges();

// Shows the hint at the free stones that visiting the game's pages brings: in the portrait's menu while that is open,
// otherwise on the portrait.
void UpdateSocialMediaAchievementHints();

} // namespace LobbyActivities
