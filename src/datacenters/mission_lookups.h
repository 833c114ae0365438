// Lookups for the mission of an alien or a branch. The client reaches these through KSMissionManager.
#pragma once

#include "coreobjects/records/cards.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/account.h"

#include <optional>

struct MissionLookups
{
    // Accepts a Mission, MissionEntity, EventEntity or LureSpawnEntity. Logs an error and returns null if a link is
    // missing.
    static const CoreObjects::Mission* GetMission(const CoreID& id);

    // The card that shows a mission's alien. Null for a mission without a battle; other gaps are logged.
    static const CoreObjects::Card* DisplayAlien(const CoreID& missionID);

    // The level at which the mission's alien fights this player; -1 when the mission has none.
    static int GetMissionTargetLevel(const CoreObjects::Mission* mission, const CoreObjects::Account& account);

    // The ChestConfig that the mission's battle pays at the player's level; empty when it has none.
    static CoreID ScaledReward(const CoreObjects::Mission& mission, const CoreObjects::Account& account);

    static std::optional<std::vector<int>> GetMissionRecord(const CoreID& missionID,
                                                            const CoreObjects::Account& account);
};
