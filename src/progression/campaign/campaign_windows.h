// The campaign: a ladder of scripted battles (ui_campaign.h) with its daily star chest, and the windows that stand in
// for what the player hasn't unlocked yet. Here, their openers, which wait for the lobby's slot.
#pragma once

#include <cstdint>

void ShowCampaignUI(); // Scrolled to the stage that was played last.
void ShowCampaignAndScrollUIByMissionID(std::int64_t missionID);
void ShowCampaignBattleUIByMissionID(std::int64_t missionID); // And presses that stage's battle button.

void ShowCampaignOrLockUI(float lockDelaySec); // Whichever the player has a right to.
