// The daily star chest above the campaign's stages: template progression/campaign/star-chest. Wins fill it; once it is
// claimed, stones start another. The town page shows the same chest (shop/chests/daily_chests.h).
#pragma once

#include "datacenters/chests/chest_rules.h"
#include "engine/animation/animator.h"
#include "engine/audio/sound.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text/label.h"
#include "kit/coroutines.h"
#include "lobby/goods/countdown.h"

class UICampaignWinChest final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Time", &UICampaignWinChest::m_Time);
        type.Field("Count", &UICampaignWinChest::m_Num);
        type.Field("Tips", &UICampaignWinChest::m_Tips);
        type.Field("Progress", &UICampaignWinChest::m_Progress);
        type.Field("InfoAnchor", &UICampaignWinChest::m_AnchoChestInfo);
        type.Field("Animation", &UICampaignWinChest::m_Animation);
        type.Field("Gain", &UICampaignWinChest::m_Gain);
        type.Field("GainSound", &UICampaignWinChest::m_GainSound);
        type.Field("Reset", &UICampaignWinChest::m_Reset);
        type.Field("Open", &UICampaignWinChest::m_Open);
        type.Method("OnGUIGetReward", &UICampaignWinChest::OnGUIGetReward);
        type.Method("OnGUIResetDailyCrownChest", &UICampaignWinChest::OnGUIResetDailyCrownChest);
    }

    ChestRules::Crowns Crowns() const;
    bool HasReward() const { return Crowns().State == ChestRules::CrownState::Full; }

    void ShowAsLastSeen(); // Without the wins that are new to the player.
    void Assign();         // Plays the gain effect for those.

    void OnGUIGetReward();
    void OnGUIResetDailyCrownChest() { StartTask(CoResetDailyCrownChest()); }

    Event<> OnChanged; // It was claimed or reset, or the day is over.

    void OnCreate() override;

private:
    int LastSeenCount() const;
    void ShowCount(int count);
    void ShowFull(std::string_view animation);
    Routine CoPlayUFOVFX(int lastSeen);
    Routine CoResetDailyCrownChest();

    Ref<UICountdown> m_Time;
    Ref<Label> m_Num, m_Tips;
    Ref<RectTransform> m_Progress; // Fills its track from the left.
    Ref<RectTransform> m_AnchoChestInfo;
    Ref<Animator> m_Animation;
    Ref<SceneObject> m_Gain; // Hides itself when it has played.
    Asset<Sound> m_GainSound;
    Ref<SceneObject> m_Reset, m_Open;
    KSObjectCoroutine m_GainState{*this};
};
