// Shared code of the missions that are fought as a card battle: campaign stages, and the bosses, bounties and permanent
// missions of branches.
#pragma once

#include "server/missions/mission_kinds.h"

#include <nlohmann/json.hpp>

// Sends one reward message: the battle's chest at the player's level, with the mission's experience.
void PayMissionWin(ServerPlayer& player, const CoreObjects::Mission& mission);

// For the account's JSON objects keyed by mission serial.
std::string WithMissionEntry(const std::string& byMission, const CoreID& mission, const nlohmann::json& value);
