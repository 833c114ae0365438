/*
 * Shows a branch as locked or open, and opens its window once the camera has arrived. Missing data
 * is requested when the avatar comes into view, ahead of a tap. IsValid() checks the lock, the
 * reach and the data, in that order.
 */
#include "map/playable/playable_branch.h"

#include "app/tools/unlocks.h"
#include "engine/animation/animator.h"
#include "map/map_hints.h"
#include "map/map_links.h"

REGISTER_COMPONENT(KSPlayableBranch, "PlayableBranch");

void KSPlayableBranch::OnEnable()
{
    // The lock follows IsUnlockBranch() at each enabling, while the unlock object appears only
    // through FTUEUnlock().
    SetActive(m_FTUELock, !KSGameTools::IsUnlockBranch());
    SetActive(m_FTUEUnlock, false);
}

void KSPlayableBranch::FTUEUnlock()
{
    SetActive(m_FTUELock, false);
    SetActive(m_FTUEUnlock, true);
}

bool KSPlayableBranch::CheckUnlock()
{
    if (!KSGameTools::IsUnlockBranch())
        MapLinks::ShowBranchLockUI(0);
    return KSGameTools::IsUnlockBranch();
}

void KSPlayableBranch::Refresh(const AgentZones& before)
{
    // Only the step into the zone asks, not each call within it.
    if (Zones().View && !before.View && Place()->IsEmptyGameData())
        RequestData();
    if (Zones().Circle != before.Circle) {
        m_Animator->Number("InRange", Zones().Circle);
        SetActive(m_UnlockVFX2, Zones().Circle && KSGameTools::IsUnlockBranch());
    }
}

bool KSPlayableBranch::IsValid()
{
    if (!CheckUnlock() || !CheckReach())
        return false;
    if (Place()->IsEmptyGameData())
        ShowMapHint(NoDataText);
    return !Place()->IsEmptyGameData();
}

void KSPlayableBranch::OnCompleteByZoomIn() { MapLinks::ShowBranchUI(Place()); }
