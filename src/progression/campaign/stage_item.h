// One stage in the campaign's list: template progression/campaign/stage.
#pragma once

#include "coreobjects/records/missions.h"
#include "engine/animation/animator.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class UICampaignWinChest;

class UICampaignItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Name", &UICampaignItem::m_Name);
        type.Field("Number", &UICampaignItem::m_Stage);
        type.Field("Stars", &UICampaignItem::m_Stars);
        type.Field("Got", &UICampaignItem::m_Got);
        type.Field("Boss", &UICampaignItem::m_BossMark);
        type.Field("OpponentCards", &UICampaignItem::m_OpponentCards);
        type.Field("FirstReward", &UICampaignItem::m_FirstReward);
        type.Field("Rewards", &UICampaignItem::m_Rewards);
        type.Field("RewardToggle", &UICampaignItem::m_RewardToggle);
        type.Field("Battle", &UICampaignItem::m_Battle);
        type.Field("Cover", &UICampaignItem::m_Cover);
        type.Method("OnGUIBattle", &UICampaignItem::OnGUIBattle);
    }

    void Assign(const CoreObjects::Mission& stage, UICampaignWinChest& winChest); // One of CampaignStages().
    const CoreID& MissionCID() const { return m_MissionCID; }

    void Stage(int number) { SetText(m_Stage, number); }
    void Star(int stars);

    void SetUnlockState(bool unlocked);
    Routine CoToUnlockWithAnimation();

    // No stage is fought while the star chest is full or claimed. The button then looks disabled, but explains why when
    // tapped.
    bool CanBattle() const;
    void ResetBattleButton() { m_Battle->Gray(!CanBattle()); }
    void OnGUIBattle();

private:
    Ref<Label> m_Name, m_Stage, m_FirstReward, m_Rewards;
    Ref<SceneObject> m_Stars; // A child for each.
    Ref<SceneObject> m_Got;   // Marks the first win's reward as claimed.
    Ref<SceneObject> m_BossMark, m_OpponentCards;
    Ref<Toggle> m_RewardToggle;
    Ref<Image> m_Battle;
    Ref<Animator> m_Cover; // Over a locked stage.

    Ref<UICampaignWinChest> m_WinChest;
    CoreID m_MissionCID;
};
