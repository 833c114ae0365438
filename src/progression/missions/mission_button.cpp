#include "progression/missions/mission_button.h"

#include "app/module_manager.h"
#include "base/dates.h"
#include "base/format.h"
#include "base/log.h"
#include "datacenters/data_center.h"
#include "engine/core/clock.h"
#include "engine/services/stored_settings.h"
#include "kit/audio/audio_trigger.h"
#include "lobby/lobby_popups.h"
#include "map/aliens/mission_aliens.h"
#include "net/client/missions.h"
#include "progression/missions/mission_requests.h"
#include "ui/windows/message_box.h"

REGISTER_COMPONENT(UIMissionButton, "MissionButton");

namespace {

// Stored times, in epoch seconds.
constexpr std::string_view RedDotRaisedKey = "NewMissionTimestampRedDot",
                           MissionsSeenKey = "NewMissionTimestampChecked";
std::string MissionsArrivedKey() { return WLClient::NewMissionKey(CoreObjects::EMissionType::Assign); }
std::string MissionsAnnouncedKey() { return MissionsArrivedKey() + "Played"; }

void StoreNow(std::string_view key)
{
    StoredSettings::SetInt(key, Time::UtcSeconds());
    StoredSettings::Save();
}

bool IsNewMissionAnimationRequired()
{
    return StoredSettings::Int(MissionsArrivedKey()) > StoredSettings::Int(MissionsAnnouncedKey());
}

} // namespace

bool UIMissionButton::IsAnyMissionFinished()
{
    return std::ranges::any_of(DataCenter::Account().MissionAssignBackpack(),
                               [](const CoreID& id) { return AssignedMission(id).IsFinished(); });
}

void UIMissionButton::OnClick_MissionButton()
{
    LobbyMissions::ShowMissionWindow();
    StoreNow(MissionsSeenKey);
    SetActive(m_NewMissionNotification, false);
}

Routine UIMissionButton::CoStart()
{
    // The lobby's start-up asks for the missions itself.
    co_await Until([] { return WLModuleManager::Instance->IsIn(WLModuleManager::LOBBY); });
    m_AddTip->Object().Active(false);
    if (IsNewMissionAnimationRequired())
        OnEVTAddMission();
    if (StoredSettings::Int(MissionsSeenKey) < StoredSettings::Int(RedDotRaisedKey))
        SetActive(m_NewMissionNotification, true);
    StartTask(CoCheckMission());
    StartTask(CoRefresh());
    if (!std::exchange(m_HasStarted, true)) {
        KSMissionManager::MissionRefresh();
        PlayMissionFinished_SFX();
    }
}

void UIMissionButton::PlayMissionFinished_SFX()
{
    if (AudioTrigger* const sound = m_FinishedTip->Get<AudioTrigger>(); sound && IsAnyMissionFinished())
        sound->Play();
}

Routine UIMissionButton::CoCheckMission()
{
    while (true) {
        for (; !m_CompleteMission.empty(); co_await Seconds(0.5)) {
            UIMessage::Instance->PopHint(m_CompleteMission.front(), 2, UIMessage::News);
            m_CompleteMission.pop();
        }
        SetActive(m_FinishedTip, IsAnyMissionFinished());
        co_await Seconds(2);
    }
}

Routine UIMissionButton::CoRefresh()
{
    while (true) {
        co_await Seconds(1);
        const int due = DataCenter::Account().MissionAssignRefresh();
        if (Time::UtcSeconds() <= due)
            continue;
        Log::Warning(Format("CoRefresh  frame: {0} Ref:{1} Utc:{2}", Time::Frame(), Dates::ToText(due),
                            Dates::ToText(Time::UtcSeconds())));
        co_await Seconds(3); // The server's clock may be behind.
        co_await LobbyMissions::Do_RefreshMission();
        if (DataCenter::Account().MissionAssignRefresh() == due)
            co_await Seconds(60);                 // The request has failed, or the server's clock is behind.
        else if (IsNewMissionAnimationRequired()) // No mission comes while finished ones take all the room.
            OnEVTAddMission();
    }
}

void UIMissionButton::OnEVTAddMission()
{
    KESTOVA::Coroutines::CoroutineManager::Start(m_AddState, CoWaitAddMission());
}

Routine UIMissionButton::CoWaitAddMission()
{
    co_await Seconds(1);
    co_await Until([] { return !LobbyPopups::IsRunning(); }); // They would cover the tip.
    m_AddTip->Object().Active(false);                         // Restarts its clip.
    m_AddTip->Object().Active(true);
    while (m_AddTip->Playing())
        co_await NextFrame();
    m_AddTip->Object().Active(false);
    if (m_NewMissionNotification) {
        StoreNow(RedDotRaisedKey);
        m_NewMissionNotification->Active(true);
    }
    StoreNow(MissionsAnnouncedKey());
}
