// The windows shown instead of a locked feature, with the progress toward unlocking it. The campaign unlocks by aliens
// obtained, branches and PvP by stages cleared.
#pragma once

// These two wait for the lobby's slot, and then for the delay.
void ShowCampaignLockUI(float delaySec);
void ShowBranchLockUI(float delaySec);

void ShowPvpLocked();
