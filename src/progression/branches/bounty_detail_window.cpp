/*
 * Opens the bounty detail window through the lobby's queue and fills its summary; an ID without a
 * mission record gives a null mission, which clears the summary.
 */
#include "progression/branches/bounty_detail_window.h"

#include "lobby/lobby.h"

REGISTER_COMPONENT(KSUIBountyDetail, "BountyDetailWindow");

void KSUIBountyDetail::Show(BranchEntryType type, const CoreID& missionID)
{
    UIAnimatedWindow::Show();
    m_Summary->Assign(type, CoreObjects::Mission::Resolve(missionID.ID));
}

void ShowBountyDetailUI(BranchEntryType type, CoreID missionID)
{
    UILobby::Instance->PostWork(ShowWindow<KSUIBountyDetail>("BOUNTY_DETAIL_UI", type, std::move(missionID)));
}
