/*
 * Answers each question anew from guide flags, saved data and the account's progress, and stores
 * nothing itself. For the database and the branches, a closed flag means open to the player. A
 * tutorial phase is due while its own conditions hold, and some of them compare progress with a
 * limit in the game's config.
 */
#include "app/tools/unlocks.h"

#include "datacenters/campaign.h"
#include "datacenters/game_config.h"
#include "datacenters/player_progress.h"
#include "kit/guide_flags.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"

namespace KSGameTools {

using GuideFlags::IsClosed;
using KSGameConfigDataCenter::GConfig;

bool IsUnlockDataBase() { return IsClosed(KSGlobalDefine::SAVEKEY_CARD_EVOLUTION); }

bool IsUnlockBranch() { return IsClosed(KSGlobalDefine::SAVEKEY_BRANCH_UNLOCKED); }

// Calls the overload that takes an account, so this is no recursion.
bool IsUnlockPvp() { return IsUnlockPvp(DataCenter::Account()); }

bool IsTutorialAfterCampaignFirstBattle()
{
    return IsClosed(KSGlobalDefine::SAVEKEY_FIRST_PVE_VICTORY) &&
           !IsClosed(KSGlobalDefine::SAVEKEY_FIRST_PVE_VICTORY_CHEST);
}

bool IsTutorialAfterBranchUnlocked()
{
    // With a BranchLock of 5, the fifth pass makes this true; closing SAVEKEY_BRANCH_UNLOCKED ends
    // it.
    return !IsUnlockBranch() && NumberOfPasses(DataCenter::Account()) >= GConfig().BranchLock();
}

bool IsTutorialAfterBountyBattle()
{
    return !IsClosed(KSGlobalDefine::SAVEKEY_PVP_LOCKED) &&
           KSGameData.HasData(KSGlobalDefine::SAVEKEY_BRANCH_FTUE_BATTLE_RESULT);
}

bool IsTutorialAfterFirstBattleLose()
{
    return KSGameData.GetData<int>(KSGlobalDefine::SAVEKEY_BATTLE_LOSE_START_FTUE) == 1;
}

bool IsTutorialAboutToUnlockCampaignMode()
{
    return !IsClosed("CampaignUnlocked") && NumberOfAlienObtained(DataCenter::Account()) >= GConfig().CampaignLock();
}

} // namespace KSGameTools
