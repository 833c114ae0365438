#include "shop/chests/daily_chests.h"

#include "app/analytics/attribution.h"
#include "app/module_manager.h"
#include "app/tools/duration_text.h"
#include "datacenters/chests/chest_config.h"
#include "datacenters/data_center.h"
#include "engine/animation/tween.h"
#include "engine/effects/particle_system.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_manager.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby_popups.h"
#include "shop/chests/chest_popups.h"
#include "shop/chests/chest_requests.h"
#include "ui/windows/window_manager.h"

REGISTER_COMPONENT(UIFreeChest, "FreeChest");
REGISTER_COMPONENT(UIWinChest, "CrownChest");

static constexpr int OpenChestText = 1400053;

void UIDailyChest::OnUpdate()
{
    if (!WLModuleManager::Instance || !WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY))
        return;
    const std::int64_t now = DataCenter::Outside.UtcSeconds();
    if (m_Records.Changed() || m_Now != now)
        Assign(m_Now = now);
}

void UIDailyChest::ShowReady(bool ready)
{
    m_HasReward = ready;
    SetActive(m_ReadyMark, ready);
    if (ready)
        SetText(m_Text, WLLocalization::Get(OpenChestText));
}

void UIDailyChest::OpenOrDescribe(int chestType, WLClient::EChestUnlockMode mode)
{
    if (m_HasReward)
        LobbyChests::OpenChest(0, mode);
    else if (const auto* const chest = KSChestConfigDataCenter::GetArenaChestConfig(DataCenter::Account(), chestType))
        PopupArenaChestInfo(*RectTransform::Of(Object()), *chest);
}

// The free chest

void UIFreeChest::Assign(std::int64_t now)
{
    const ChestRules::FreeChests free = ChestRules::FreeChestsOf(DataCenter::Account(), now);
    ShowReady(free.Held > 0);
    SetText(m_HeldText, free.Held);
    if (free.Held == 0)
        SetText(m_Text, free.Period > 0 ? KSGameTools::TimeSpan2String(free.NextAt - now) : "");
}

void UIFreeChest::OnGUIClick()
{
    OpenOrDescribe(ChestRules::FREE_CHEST_TYPE, WLClient::EChestUnlockMode::DailyFreeOpen);
}

// The crown chest

void UIWinChest::Assign(std::int64_t now)
{
    using ChestRules::CrownState;
    const CoreObjects::Account& account = DataCenter::Account();
    const ChestRules::Crowns crowns = ChestRules::CrownsOf(account, now);
    const bool claimed = crowns.State == CrownState::Claimed;
    ShowReady(crowns.State == CrownState::Full);
    m_Chest->Gray(claimed);
    if (claimed)
        SetText(m_Text, KSGameTools::TimeSpan2String(account.ChestDailyCrownRefreshDate() - now));
    else if (!HasReward())
        SetText(m_Text, Format("<sprite name=star> {0}/{1}", crowns.Count, crowns.Max));

    if (m_Shown == crowns.Count)
        return;
    const int lastShown = StoredSettings::Int(KSGlobalDefine::SAVEKEY_CACHE_WINCHEST_COUNT);
    // New crowns wait while a window is in front: the campaign window animates them itself.
    if (LobbyPopups::IsRunning() || UIWindowManager::Instance->Count() > 0)
        return m_Progress->AnchorMax(
            {static_cast<float>(std::min(lastShown, crowns.Count)) / static_cast<float>(crowns.Max), 1});
    m_Shown = crowns.Count;
    StoredSettings::SetInt(KSGlobalDefine::SAVEKEY_CACHE_WINCHEST_COUNT, crowns.Count);
    StopTasks();
    StartTask(CoFill(claimed ? crowns.Count : std::min(lastShown, crowns.Count), crowns));
}

// The last three crowns that were won arrive one by one.
Routine UIWinChest::CoFill(int from, ChestRules::Crowns crowns)
{
    constexpr int MaxEffects = 3;
    const auto part = [max = crowns.Max](int count) { return static_cast<float>(count) / static_cast<float>(max); };
    m_Progress->AnchorMax({part(from), 1});
    for (int count = std::max(from, crowns.Count - MaxEffects) + 1; count <= crowns.Count; ++count) {
        co_await Seconds(m_PSDelayTime);
        m_Gain->Play();
        AudioManager::PlaySound(m_Sound);
        Tween(m_Progress).To("Rect.anchorMax.x", part(count), 0.3f);
    }
}

void UIWinChest::OnGUIClick()
{
    if (HasReward())
        KSAppsFlyer::Log("Complete Star Chest");
    OpenOrDescribe(ChestRules::WIN_CHEST_TYPE, WLClient::EChestUnlockMode::DailyCrownOpen);
}
