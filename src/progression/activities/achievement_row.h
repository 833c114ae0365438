// A row of the activity window: an achievement with its levels, or a daily or newbie task, which has one.
#pragma once

#include "coreobjects/records/chests.h"
#include "coreobjects/records/missions.h"
#include "coreobjects/records/player/player_entities.h"
#include "engine/ui/controls/toggle.h"
#include "lobby/goods/goods_icon.h"
#include "progression/activities/task_progress.h"
#include "ui/widgets/activate.h"

class UIAchievementItem final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Title", &UIAchievementItem::m_Title);
        type.Field("Description", &UIAchievementItem::m_Context);
        type.Field("Levels", &UIAchievementItem::m_Levels);
        type.Field("DoneLook", &UIAchievementItem::m_Activate);
        type.Field("Progress", &UIAchievementItem::m_Progress);
        type.Field("Chest", &UIAchievementItem::m_ChestImg);
        type.Field("Stones", &UIAchievementItem::m_RewardChestValue);
        type.Field("Exp", &UIAchievementItem::m_RewardExp);
        type.Field("Extra", &UIAchievementItem::m_Extra);
        type.Field("WhileClaimable", &UIAchievementItem::m_WhileClaimable);
        type.Field("GoButton", &UIAchievementItem::m_GoBtn);
        type.Method("Click", &UIAchievementItem::OnGUIClick);
        type.Method("ShowChest", &UIAchievementItem::OnGUIPopChestInfo);
    }

    // The entity's row of the table must exist.
    void Assign(const CoreObjects::AchievementEntity& entity);

    void OnGUIClick(); // Claims the reward, or opens the page of a social task.
    void OnGUIPopChestInfo();

    void OnCreate() override;

private:
    bool IsOpenSocialTask() const;
    std::string VisitedKey() const { return "Achievement" + m_Row->Keyword(); }
    void ShowLevels();
    void ShowReward();
    void ShowExtra();

    Ref<Label> m_Title, m_Context, m_RewardChestValue, m_RewardExp;
    Ref<SceneObject> m_Levels; // A marker for each level, whose first child lights up.
    Ref<UIActivate> m_Activate;
    Ref<UITaskProgress> m_Progress;
    Ref<Image> m_ChestImg;
    Ref<UIGoodsIcon> m_Extra; // The chips or the zodiac material in a daily chest.
    std::vector<Ref<SceneObject>> m_WhileClaimable;
    Ref<SceneObject> m_GoBtn;

    // Records outlive the lobby.
    const CoreObjects::AchievementEntity* m_Entity = nullptr;
    const CoreObjects::Achievement* m_Row = nullptr;
    const CoreObjects::ChestConfig* m_RewardChest = nullptr;
};
