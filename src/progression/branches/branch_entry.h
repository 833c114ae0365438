// One mission in a branch's list, with its fights left and their paid reset: template progression/branches/entry.
#pragma once

#include "engine/ui/controls/button.h"
#include "geo/place.h"
#include "lobby/goods/countdown.h"
#include "progression/branches/mission_summary.h"

const CGameData* SlotOf(const CPlace& place, BranchEntryType type); // Null when the place has none.

class KSUIBranchBounty final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Summary", &KSUIBranchBounty::m_Summary);
        type.Field("Timer", &KSUIBranchBounty::m_Timer);
        type.Field("Times", &KSUIBranchBounty::m_Times);
        type.Field("Battle", &KSUIBranchBounty::m_Battle);
        type.Field("Reset", &KSUIBranchBounty::m_ResetBtn);
        type.Field("BossMark", &KSUIBranchBounty::m_BossMark);
        type.Field("BountyMark", &KSUIBranchBounty::m_BountyMark);
        type.Field("PermanentMark", &KSUIBranchBounty::m_PermanentMark);
        type.Method("OnGUIDetail", &KSUIBranchBounty::OnGUIDetail);
        type.Method("OnGUIBattle", &KSUIBranchBounty::OnGUIBattle);
        type.Method("OnGUIReset", &KSUIBranchBounty::OnGUIReset);
    }

    // Hides the entry when the mission, its battle or its reward is missing.
    void Assign(BranchEntryType type, CoreID missionCID, std::shared_ptr<CPlace> place);
    int CheckBattleTimes() const; // The fights left.

    void OnCreate() override;

private:
    void ShowTimer();
    void OnGUIDetail();
    void OnGUIBattle();
    void OnGUIReset() { StartTask(CoReset()); }
    Routine CoReset();
    static Routine Do_MissionReset(Ref<KSUIBranchBounty> entry, std::string placeID, CoreID missionCID);

    Ref<UIMissionSummary> m_Summary;
    Ref<UICountdown> m_Timer;
    Ref<Label> m_Times;
    Ref<Button> m_Battle;
    Ref<SceneObject> m_ResetBtn, m_BossMark, m_BountyMark, m_PermanentMark;

    BranchEntryType m_Type = BranchEntryType::Permanent;
    CoreID m_MissionCID;
    std::shared_ptr<CPlace> m_Place;
};
