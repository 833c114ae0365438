// What a branch's entry and the detail window both show of a mission: its kind, name, story, target and rewards.
#pragma once

#include "coreobjects/records/missions.h"
#include "lobby/goods/card_view.h"

// By the slot of the place that offers the mission.
enum class BranchEntryType
{
    Permanent,
    Alien,
    Bounty
};

class UIMissionSummary final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Kind", &UIMissionSummary::m_NormalTitle);
        type.Field("Boss", &UIMissionSummary::m_BossTitle);
        type.Field("Name", &UIMissionSummary::m_Name);
        type.Field("Description", &UIMissionSummary::m_Desc);
        type.Field("Rewards", &UIMissionSummary::m_Rewards);
        type.Field("Target", &UIMissionSummary::m_TargetAlien);
    }

    void Assign(BranchEntryType type, const CoreObjects::Mission* mission); // Null clears it.

    // The chest that it pays this player: an assigned mission's own, otherwise its battle's. Empty when it has none.
    static CoreID RewardOf(const CoreObjects::Mission& mission);

private:
    Ref<Label> m_NormalTitle, m_Name, m_Desc, m_Rewards;
    Ref<SceneObject> m_BossTitle;
    Ref<UICardInfoVisual> m_TargetAlien; // Hidden unless the mission's target is a card.
};
