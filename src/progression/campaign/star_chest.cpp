#include "progression/campaign/star_chest.h"

#include "app/analytics/attribution.h"
#include "base/dates.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "progression/paid_reset.h"
#include "shop/chests/chest_popups.h"
#include "shop/chests/chest_requests.h"

REGISTER_COMPONENT(UICampaignWinChest, "CampaignWinChest");

namespace {

using ChestRules::CrownState;
using KSGlobalDefine::SAVEKEY_CACHE_WINCHEST_COUNT;

constexpr int CrownCountText = 1003011, FillTipText = 1003012, CompleteTipText = 1003042, ResetChestText = 1003050,
              DoneForTodayText = 1600015024;

// The account's date is in the past until the first request of the new day.
std::int64_t EndOfCrownPeriod()
{
    const std::int64_t now = DataCenter::Outside.UtcSeconds();
    const std::int64_t end = DataCenter::Account().ChestDailyCrownRefreshDate();
    return end > now ? end : end + ((now - end) / Dates::SecondsPerDay + 1) * Dates::SecondsPerDay;
}

} // namespace

void UICampaignWinChest::OnCreate()
{
    m_Time->OnEnd.Add(*this, [this] {
        StopTasks(); // Nobody has to pay any more.
        OnChanged();
    });
    LobbyChests::OnNetOpenChest().Add(*this, [this](std::int64_t, WLClient::EChestUnlockMode mode) {
        if (mode == WLClient::EChestUnlockMode::DailyCrownOpen)
            OnChanged();
    });
}

ChestRules::Crowns UICampaignWinChest::Crowns() const
{
    return ChestRules::CrownsOf(DataCenter::Account(), DataCenter::Outside.UtcSeconds());
}

int UICampaignWinChest::LastSeenCount() const
{
    return static_cast<int>(
        std::clamp<std::int64_t>(StoredSettings::Int(SAVEKEY_CACHE_WINCHEST_COUNT), 0, Crowns().Count));
}

void UICampaignWinChest::ShowAsLastSeen()
{
    const ChestRules::Crowns crowns = Crowns();
    const bool isClaimed = crowns.State == CrownState::Claimed;
    m_GainState.Reset();
    SetActive(m_Gain, false);
    SetActive(m_Open, false);
    SetActive(m_Reset, isClaimed);
    SetText(m_Tips, WLLocalization::Get(isClaimed ? DoneForTodayText : FillTipText));
    m_Animation->Play(isClaimed ? "10WinChestReset" : "10WinChestReady");
    m_Time->RunUntil(EndOfCrownPeriod());
    ShowCount(isClaimed ? 0 : LastSeenCount());
    if (HasReward() && LastSeenCount() == crowns.Count)
        ShowFull("10WinChestFull");
}

void UICampaignWinChest::Assign()
{
    ShowAsLastSeen();
    const ChestRules::Crowns crowns = Crowns();
    const int lastSeen = LastSeenCount();
    StoredSettings::SetInt(SAVEKEY_CACHE_WINCHEST_COUNT, crowns.Count);
    if (crowns.State != CrownState::Claimed && lastSeen < crowns.Count)
        KESTOVA::Coroutines::CoroutineManager::Start(m_GainState, CoPlayUFOVFX(lastSeen));
}

void UICampaignWinChest::ShowCount(int count)
{
    const int max = Crowns().Max;
    m_Progress->AnchorMax({static_cast<float>(count) / static_cast<float>(max), 1});
    SetText(m_Num, Format(WLLocalization::Get(CrownCountText), count, max));
}

void UICampaignWinChest::ShowFull(std::string_view animation)
{
    ShowCount(Crowns().Max);
    SetActive(m_Open, true);
    SetText(m_Tips, WLLocalization::Get(CompleteTipText));
    m_Animation->Play(animation);
}

// One step, however many wins are new.
Routine UICampaignWinChest::CoPlayUFOVFX(int lastSeen)
{
    SetActive(m_Gain, true);
    co_await Until([this] { return !m_Gain->Active(); });
    AudioManager::PlaySound(m_GainSound);
    ShowCount(lastSeen + 1);
    if (HasReward())
        ShowFull("10WinChestFullOnce");
}

void UICampaignWinChest::OnGUIGetReward()
{
    if (HasReward()) {
        KSAppsFlyer::Log("Complete Star Chest");
        LobbyChests::OpenChest(0, WLClient::EChestUnlockMode::DailyCrownOpen);
    } else if (const auto* const chest =
                   KSChestConfigDataCenter::GetArenaChestConfig(DataCenter::Account(), ChestRules::WIN_CHEST_TYPE))
    {
        PopupArenaChestInfo(*m_AnchoChestInfo, *chest);
    }
}

Routine UICampaignWinChest::CoResetDailyCrownChest()
{
    if (!co_await AskPaidReset(ResetChestText, ChestRules::CrownResetCost(DataCenter::Account())))
        co_return;
    LobbyChests::ResetDailyCrownChest([chest = Ref<UICampaignWinChest>(*this)] {
        ShowResetDoneHint();
        if (chest)
            chest->OnChanged();
    });
}
