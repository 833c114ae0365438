// Assigned missions: the few tasks that the server hands each player and replaces on a schedule. This file has their
// requests and window opener, which run in the lobby's slot. Claims and replacements are sent once.
#pragma once

#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "engine/core/routine.h"

#include <functional>

// A player's MissionEntity with its row. False when either is missing.
struct AssignedMission
{
    explicit AssignedMission(const CoreID& entity);
    explicit operator bool() const { return Row; }
    bool IsFinished() const { return Row && Entity->Count() >= Row->Count(); }

    const CoreObjects::MissionEntity* Entity;
    const CoreObjects::Mission* Row;
};

namespace LobbyMissions {

void ShowMissionWindow();

void MissionReceive(const CoreID& missionEID);
void MissionReplace(const CoreID& missionEID, std::function<void()> onReplaced);

// Fetches the next batch if it is due, and reopens the window if that shows the old one. A refusal is ignored.
Routine Do_RefreshMission();

} // namespace LobbyMissions
