#include "progression/campaign/stage_list.h"

#include "app/tools/unlocks.h"
#include "base/log.h"
#include "datacenters/campaign.h"
#include "datacenters/data_center.h"
#include "datacenters/mission_lookups.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_manager.h"
#include "kit/saved_keys.h"
#include "kit/user_data.h"
#include "lobby/lobby.h"
#include "shop/promotions/promotion_window.h"
#include "ui/widgets/child_list.h"

REGISTER_COMPONENT(UICampaign, "CampaignWindow");

static constexpr float StageScrollSeconds = 0.15f;

void UICampaign::OnCreate()
{
    UIGenericWindow::OnCreate();
    m_WinChest->OnChanged.Add(*this, [this] { Refresh(); });
}

void UICampaign::Assign(bool scrollToLast)
{
    SetActive(m_ChallengeLayout, KSGameData.GetData<int>(KSGlobalDefine::SAVEKEY_HIDE_CAMPAIGN_CHALLENGES) == 0);
    const std::vector<CoreObjects::Mission*> stages = KSGameTools::CampaignStages();
    const auto cells = ShowChildren<UICampaignItem>(*m_ParmanentRoot, *m_ParmanentPrefab, stages.size());
    m_Cleared = m_Next = nullptr;
    for (std::size_t i = 0; i < stages.size(); ++i) {
        const auto record = MissionLookups::GetMissionRecord(stages[i]->ID(), DataCenter::Account());
        cells[i]->Assign(*stages[i], *m_WinChest);
        cells[i]->Stage(static_cast<int>(i + 1));
        cells[i]->Star(record && !record->empty() ? record->front() : 0);
        cells[i]->SetUnlockState(record || i == 0);
        if (record) {
            m_Cleared = cells[i];
            m_Next = i + 1 < cells.size() ? cells[i + 1] : nullptr;
        }
    }

    if (m_Next && !IsNewlyCleared())
        m_Next->SetUnlockState(true);

    m_WinChest->ShowAsLastSeen();
    StopTasks();
    if (KSGameData.GetData<int>(DeferUnlockKey) == 0)
        StartTask(CoAssignWithAnimation(scrollToLast));
    else if (scrollToLast && !KSGameTools::IsTutorialAfterCampaignFirstBattle())
        Drag2LastStage();
}

void UICampaign::Refresh()
{
    m_WinChest->Assign();
    for (UICampaignItem* const stage : m_ParmanentRoot->GetInChildren<UICampaignItem>())
        stage->ResetBattleButton();
}

bool UICampaign::IsNewlyCleared() const
{
    return m_Next && m_Cleared->MissionCID().ID != StoredSettings::Int(KSGlobalDefine::SAVEKEY_LAST_CAMPAIGN_ID);
}

Routine UICampaign::CoAssignWithAnimation(bool scrollToLast)
{
    co_await NextFrame(); // The cells are laid out.
    if (scrollToLast)
        Drag2LastStage();
    if (IsNewlyCleared())
        co_await CoUnlockNext();
    co_await Seconds(0.5);
    m_WinChest->Assign();
}

Routine UICampaign::CoUnlockNext()
{
    RememberUnlock();
    m_UnlockAnimation->Object().Active(true);
    AudioManager::PlaySound(m_UnlockClip);
    co_await Until([this] { return !m_UnlockAnimation->Playing(); });
    ScrollTo(*m_Next);
    co_await m_Next->CoToUnlockWithAnimation();
    m_UnlockAnimation->Object().Active(false);
}

void UICampaign::PlayUnlockLevelAnimation()
{
    KSGameData.RemoveData(DeferUnlockKey); // From the next stage on, the window plays it by itself.
    if (m_Next)
        StartTask(CoUnlockNextFTUE());
}

Routine UICampaign::CoUnlockNextFTUE()
{
    RememberUnlock();
    m_ScrollAnimator->AnimateVerticalTo(*RectTransform::Of(m_Next->Object()), StageScrollSeconds);
    co_await m_Next->CoToUnlockWithAnimation();
}

void UICampaign::RememberUnlock()
{
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_LAST_CAMPAIGN_ID,
                           static_cast<std::int32_t>(m_Cleared->MissionCID().ID));
}

// The unlock sequence ends here, even if it is unfinished.
void UICampaign::OnDisable()
{
    if (!m_UnlockAnimation || !m_UnlockAnimation->Object().Active())
        return;
    m_UnlockAnimation->Object().Active(false);
    if (m_Next)
        m_Next->SetUnlockState(true);
}

UICampaignItem* UICampaign::FindStage(std::int64_t missionID) const
{
    for (UICampaignItem* const stage : m_ParmanentRoot->GetInChildren<UICampaignItem>())
        if (stage->MissionCID().ID == missionID)
            return stage;
    return nullptr;
}

void UICampaign::ScrollTo(const UICampaignItem& stage)
{
    m_ScrollAnimator->AnimateVerticalTo(*RectTransform::Of(stage.Object()), StageScrollSeconds, 0.5f, 0.5f);
}

void UICampaign::Drag2LastStage()
{
    Drag2StageByMissionID(StoredSettings::Int(KSGlobalDefine::SAVEKEY_PLAY_CAMPAIGN_ID));
}

void UICampaign::Drag2StageByMissionID(std::int64_t missionID)
{
    if (const UICampaignItem* const stage = FindStage(missionID))
        ScrollTo(*stage);
}

void UICampaign::ShowCampaignBattleUIByMissionID(std::int64_t missionID)
{
    if (UICampaignItem* const stage = FindStage(missionID))
        stage->OnGUIBattle();
}

Animator& UICampaign::ShowRewardButtonAnimation()
{
    m_RewardButtonAnimation->Object().Active(true);
    return *m_RewardButtonAnimation;
}

void UICampaign::ShowBlackMask(bool show)
{
    for (const Ref<SceneObject>& mask : m_BlackMasks)
        SetActive(mask, show);
}

void UICampaign::Close()
{
    if (KSGameData.GetData<bool>(KSGlobalDefine::SAVEKEY_IS_SHOW_INTERSTITIAL_AD_BY_CACHE)) {
        Log::Info("Bring up interstitial when unlock Campaign lv5.");
        if (UILobby::Instance)
            ShowInterstitial();
    }
    UIGenericWindow::Close();
}
