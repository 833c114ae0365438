// CAMPAIGN_UI: every stage in one scrolling list, below the star chest. When a stage was newly cleared, it scrolls on
// to the next one and uncovers it.
#pragma once

#include "progression/campaign/stage_item.h"
#include "progression/campaign/star_chest.h"
#include "ui/scroll_rect_animator.h"
#include "ui/windows/generic_window.h"

class UICampaign final : public UIGenericWindow
{
public:
    static void Describe(auto& type)
    {
        UIGenericWindow::Describe(type);
        type.Field("List", &UICampaign::m_ParmanentRoot);
        type.Field("Stage", &UICampaign::m_ParmanentPrefab);
        type.Field("Scroller", &UICampaign::m_ScrollAnimator);
        type.Field("WinChest", &UICampaign::m_WinChest);
        type.Field("UnlockAnimation", &UICampaign::m_UnlockAnimation);
        type.Field("UnlockSound", &UICampaign::m_UnlockClip);
        type.Field("ChallengeLayout", &UICampaign::m_ChallengeLayout);
        type.Field("BlackMasks", &UICampaign::m_BlackMasks);
        type.Field("RewardButtonAnimation", &UICampaign::m_RewardButtonAnimation);
    }

    void Assign(bool scrollToLast); // Call once it is shown.
    void Refresh();                 // The star chest, and with it the looks of the battle buttons.
    UICampaignWinChest& WinChest() const { return *m_WinChest; }

    // These do nothing when no stage has the serial.
    void Drag2LastStage();
    void Drag2StageByMissionID(std::int64_t missionID);
    void ShowCampaignBattleUIByMissionID(std::int64_t missionID);

    // For the tutorial. While the key is set in KSGameData, the next stage waits for PlayUnlockLevelAnimation(), which
    // removes it.
    static constexpr std::string_view DeferUnlockKey = "CampaignDeferLevelUnlockAnimation";
    void PlayUnlockLevelAnimation();
    void PlayUfoCollectedAnimation() { m_WinChest->Assign(); }
    Animator& ShowRewardButtonAnimation();
    void ShowBlackMask(bool show);

    void Close() override;
    void OnCreate() override;
    void OnDisable() override;

private:
    UICampaignItem* FindStage(std::int64_t missionID) const;
    void ScrollTo(const UICampaignItem& stage);
    bool IsNewlyCleared() const; // The next stage's unlock animation hasn't played yet.
    Routine CoAssignWithAnimation(bool scrollToLast);
    Routine CoUnlockNext();
    Routine CoUnlockNextFTUE();
    void RememberUnlock();

    Ref<SceneObject> m_ParmanentRoot;
    Asset<Template> m_ParmanentPrefab;
    Ref<ScrollRectAnimator> m_ScrollAnimator;
    Ref<UICampaignWinChest> m_WinChest;
    Ref<Animator> m_UnlockAnimation, m_RewardButtonAnimation;
    Asset<Sound> m_UnlockClip;
    Ref<SceneObject> m_ChallengeLayout;
    std::vector<Ref<SceneObject>> m_BlackMasks;

    Ref<UICampaignItem> m_Cleared, m_Next; // The last cleared stage and the one after it; either may be null.
};
