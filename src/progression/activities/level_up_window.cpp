#include "progression/activities/level_up_window.h"

#include "app/analytics/analytics.h"
#include "app/analytics/attribution.h"
#include "base/format.h"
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
#include "ui/scene_guide.h"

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

// What the player was shown last, for each account.
std::string ShownKey(std::string_view key) { return Format("{0}:{1}", key, DataCenter::Account().SerialNumber()); }
void SetShown(std::string_view key, int value) { StoredSettings::SetInt(ShownKey(key), value); }

// The value itself, if there is none yet.
int Shown(std::string_view key, int value)
{
    if (!StoredSettings::Has(ShownKey(key)))
        SetShown(key, value);
    return static_cast<int>(StoredSettings::Int(ShownKey(key)));
}

bool HasSeenLevel(int level) { return level <= Shown(KSGlobalDefine::SAVEKEY_CACHE_ACCOUNT_LV, level); }

// The lobby's slot keeps it from covering what the player has begun meanwhile: that would end his search for a match.
Routine ShowLevelUpPopup()
{
    const int level = DataCenter::Account().Level();
    if (!HasSeenLevel(level))
        co_await Seconds(2);
    UILobby::Instance->PostWork(CoShowAccountUpgradeUI(0));
    co_await Until([level] { return HasSeenLevel(level); });
}
ADD_LOBBY_POPUP(LevelUp, ShowLevelUpPopup);
FILL_LINK(LobbyLinks::ShowAccountUpgradeUI, CoShowAccountUpgradeUI);

Routine ShowAfterLesson()
{
    co_await Until([] { return !UIGuide::IsLeading(); });
    UILobby::Instance->PostWork(CoShowAccountUpgradeUI(0));
}

} // namespace

Routine CoShowAccountUpgradeUI(float delay)
{
    const int level = DataCenter::Account().Level();
    const int exp = DataCenter::Account().Exp();
    const bool hasGained = exp != Shown(KSGlobalDefine::SAVEKEY_CACHE_EXP, exp);
    SetShown(KSGlobalDefine::SAVEKEY_CACHE_EXP, exp);
    if (HasSeenLevel(level)) {
        SetShown(KSGlobalDefine::SAVEKEY_CACHE_ACCOUNT_LV, level);
        if (hasGained)
            UILobby::Instance->UserPanel()->PlayExpPS();
        co_return;
    }
    KSGuideHelper.IsReadyToShowAccountUpgradeWindow = true;
    co_await Seconds(delay);
    if (UIGuide::IsLeading()) { // It couldn't be closed, and the lesson would wait for the lobby's slot.
        KSGuideHelper.IsReadyToShowAccountUpgradeWindow = false;
        UILobby::Instance->StartTask(ShowAfterLesson());
        co_return;
    }
    co_await ShowWindow("ACCOUNT_UPGRADE_UI");
    const Ref<KSUIAccountUpgrade> window = UIWindowManager::FindWindow<KSUIAccountUpgrade>("ACCOUNT_UPGRADE_UI");
    window->Assign();
    KSGuideHelper.IsReadyToShowAccountUpgradeWindow = false;
    KSAppsFlyer::Log("Level Up");
    KSDeltaDNAHelper::Log_levelUp(level);
    co_await WaitWhileDisplayed(window);
    SetShown(KSGlobalDefine::SAVEKEY_CACHE_ACCOUNT_LV, level); // Whoever quits before that sees it again.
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
