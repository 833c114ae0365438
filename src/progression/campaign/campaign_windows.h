// The campaign: a ladder of scripted battles (stage_list.h) with its daily star chest, and the windows shown for
// features that are still locked. This file has their openers, which wait for the lobby's slot.
#pragma once

#include <cstdint>

void ShowCampaignUI(); // Scrolled to the stage that was played last.
void ShowCampaignAndScrollUIByMissionID(std::int64_t missionID);
void ShowCampaignBattleUIByMissionID(std::int64_t missionID); // And presses that stage's battle button.

void ShowCampaignOrLockUI(float lockDelaySec); // Opens the campaign if it is unlocked, otherwise its lock window.
