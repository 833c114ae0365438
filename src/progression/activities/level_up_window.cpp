#include "progression/activities/level_up_window.h"

#include "app/analytics/analytics.h"
#include "app/analytics/attribution.h"
#include "base/format.h"
#include "battle/matchmaking/lobby_matches.h"
#include "coreobjects/records/small_tables.h"
#include "datacenters/data_center.h"
#include "engine/core/clock.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_manager.h"
#include "kit/guide_helper.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "lobby/lobby_links.h"
#include "lobby/lobby_popups.h"

REGISTER_COMPONENT(KSUIAccountUpgrade, "AccountUpgradeWindow");

namespace {

int MaximumActionPointsAt(int level)
{
    int maximum = 0;
    for (const auto* const row : SheetRows<CoreObjects::ActionPoint>())
        if (row->Level() == level)
            maximum = row->MaximumActionPoint();
    return maximum;
}

// Remembers what the player was shown last, for each account. Returns the value before; the new one if there is none.
int UpdateShown(std::string_view key, int value)
{
    const std::string setting = Format("{0}:{1}", key, DataCenter::Account().SerialNumber());
    const auto before = static_cast<int>(StoredSettings::Int(setting, value));
    StoredSettings::SetInt(setting, value);
    return before;
}

Routine ShowLevelUpPopup() { return CoShowAccountUpgradeUI(2); }
ADD_LOBBY_POPUP(LevelUp, ShowLevelUpPopup);
FILL_LINK(LobbyLinks::ShowAccountUpgradeUI,
          [](float delay) { UILobby::Instance->PostWork(CoShowAccountUpgradeUI(delay)); });

} // namespace

Routine CoShowAccountUpgradeUI(float delay)
{
    const int level = DataCenter::Account().Level();
    const int exp = DataCenter::Account().Exp();
    const int expBefore = UpdateShown(KSGlobalDefine::SAVEKEY_CACHE_EXP, exp);
    const int levelBefore = UpdateShown(KSGlobalDefine::SAVEKEY_CACHE_ACCOUNT_LV, level);
    if (level <= levelBefore) {
        if (exp != expBefore)
            UILobby::Instance->UserPanel()->PlayExpPS();
        co_return;
    }
    KSGuideHelper.IsReadyToShowAccountUpgradeWindow = true;
    const std::string name = "ACCOUNT_UPGRADE_UI";
    if (const auto* const open = UIWindowManager::FindWindow(name); !open || !open->isShown()) {
        UpdateShown(KSGlobalDefine::SAVEKEY_CACHE_ACCOUNT_LV, levelBefore); // A battle may begin before it opens.
        co_await Seconds(delay);
        co_await Until([] { return !LobbyMatches::IsMatching(); }); // It would cover the search, and so end it.
        if (UpdateShown(KSGlobalDefine::SAVEKEY_CACHE_ACCOUNT_LV, level) >= level)
            co_return; // A reveal that ended meanwhile has shown it.
        co_await ShowWindow(name);
    }
    const Ref<KSUIAccountUpgrade> window = UIWindowManager::FindWindow<KSUIAccountUpgrade>(name);
    window->Assign();
    KSGuideHelper.IsReadyToShowAccountUpgradeWindow = false;
    KSAppsFlyer::Log("Level Up");
    KSDeltaDNAHelper::Log_levelUp(level);
    co_await WaitWhileDisplayed(window);
}

void KSUIAccountUpgrade::Assign()
{
    const int level = DataCenter::Account().Level();
    SetText(m_Lv, level);
    AudioManager::PlaySound(m_Sound);
    StopTasks();
    StartTask(CoCountLevel(level));
    StartTask(CoCountActionPoints(MaximumActionPointsAt(level - 1), MaximumActionPointsAt(level)));
}

Routine KSUIAccountUpgrade::CoCountLevel(int level)
{
    SetText(m_ExpLabel, level - 1);
    co_await Seconds(m_ExpDelay + m_ExpDuration);
    SetText(m_ExpLabel, level);
}

Routine KSUIAccountUpgrade::CoCountActionPoints(int before, int after)
{
    constexpr int RiseText = 1001901;
    const std::string text = WLLocalization::Get(RiseText);
    SetText(m_APLabel, after);
    co_await Seconds(m_APDelay);
    for (float passed = 0; passed < m_APDuration; passed += Time::Delta()) {
        const auto gain = static_cast<int>(static_cast<float>(after - before) * passed / m_APDuration);
        SetText(m_APLabel, Format(text, before, after, gain));
        co_await NextFrame();
    }
    SetText(m_APLabel, Format(text, before, after, after - before));
}
