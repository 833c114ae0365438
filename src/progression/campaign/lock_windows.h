// What the player sees in place of a feature that is still locked: how far he has come towards it. The campaign opens
// by aliens obtained, branches and PvP by stages cleared.
#pragma once

// These two wait for the lobby's slot, and then for the delay.
void ShowCampaignLockUI(float delaySec);
void ShowBranchLockUI(float delaySec);

void ShowPvpLocked();
