// BOUNTY_DETAIL_UI: a mission's story, target and all its rewards.
#pragma once

#include "progression/branches/mission_summary.h"
#include "ui/windows/animated_window.h"

class KSUIBountyDetail final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Summary", &KSUIBountyDetail::m_Summary);
    }

    void Show(BranchEntryType type, const CoreID& missionID);

private:
    Ref<UIMissionSummary> m_Summary;
};

void ShowBountyDetailUI(BranchEntryType type, CoreID missionID); // Waits for the lobby's slot.
