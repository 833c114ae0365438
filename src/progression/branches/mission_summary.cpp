/*
 * Fills the texts, boss mark and target card that describe a mission. Assign accepts a null
 * mission and then blanks the mission's texts; RewardOf, which needs a real one, supplies the
 * chest both for the reward text and for callers that test whether there is a reward.
 */
#include "progression/branches/mission_summary.h"

#include "datacenters/data_center.h"
#include "datacenters/mission_lookups.h"
#include "kit/localization.h"
#include "progression/mission_reward_text.h"

REGISTER_COMPONENT(UIMissionSummary, "MissionSummary");

CoreID UIMissionSummary::RewardOf(const CoreObjects::Mission& mission)
{
    // The scaled reward is worked out from the account, so outside assigned missions the result
    // can differ between players.
    return mission.Type() == CoreObjects::EMissionType::Assign
               ? mission.Reward().First()
               : MissionLookups::ScaledReward(mission, DataCenter::Account());
}

void UIMissionSummary::Assign(BranchEntryType type, const CoreObjects::Mission* mission)
{
    constexpr int BountyText = 1000720, PermanentText = 1000730;
    const bool isBoss = type == BranchEntryType::Alien;
    SetActive(m_BossTitle, isBoss);
    // An assigned mission's detail opens as a permanent entry, but it is no outpost.
    const bool hasKind = !isBoss && !(mission && mission->Type() == CoreObjects::EMissionType::Assign);
    SetText(m_NormalTitle,
            !hasKind ? "" : WLLocalization::Get(type == BranchEntryType::Bounty ? BountyText : PermanentText));
    SetText(m_Name, mission ? WLLocalization::Get(mission->Name().First().ID) : "");
    SetText(m_Desc, mission ? WLLocalization::Get(mission->Description().First().ID) : "");
    SetText(m_Rewards, mission ? MissionRewardText(RewardOf(*mission), mission->Exp()) : "");

    // The target is stored as one combined ID, so its category is known only after parsing; a
    // mission without a target hides the card.
    const CoreID target =
        mission && !mission->Target().empty() ? CoreID::FromCombined(mission->Target()) : CoreID::Empty;
    const bool isCard = target.Category == CoreObjects::Card::Category;
    SetActive(m_TargetAlien, isCard);
    if (isCard)
        m_TargetAlien->Assign(target.ID, MissionLookups::GetMissionTargetLevel(mission, DataCenter::Account()));
}
