// Which features are open to the signed-in player, and which phase of the tutorial is due.
#pragma once

namespace KSGameTools {

bool IsUnlockDataBase();
bool IsUnlockBranch();
bool IsUnlockPvp(); // IsUnlockCampaign() is in datacenters/player_progress.h

bool IsTutorialAfterCampaignFirstBattle();
bool IsTutorialAfterBranchUnlocked();
bool IsTutorialAfterBountyBattle();
bool IsTutorialAfterFirstBattleLose();
bool IsTutorialAboutToUnlockCampaignMode();

} // namespace KSGameTools
