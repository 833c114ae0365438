/*
 * Sends attribution events through EventLog once events are allowed and the settings enable it.
 * Track is the gate that every event passes; TrackOnce adds a stored flag, and the routines wait
 * for consent first. Start launches the sequence that opens the session's reporting.
 */
#include "app/analytics/attribution.h"

#include "app/analytics/event_log.h"
#include "app/module_manager.h"
#include "engine/services/device.h"
#include "engine/services/stored_settings.h"
#include "net/client/login.h"

namespace KSAppsFlyer {

static void Track(std::string_view event, const EventLog::Parameters& values = {})
{
    if (Enabled() && !event.empty())
        EventLog::Append("attribution", WLModuleManager::Settings().Attribution, event, values);
}

static void TrackOnce(std::string_view event, std::string_view setting)
{
    // Checked before the flag is touched, so a milestone reached while attribution is off isn't
    // used up and can still be sent later.
    if (!Enabled() || StoredSettings::Int(setting) != 0)
        return;
    Track(event);
    StoredSettings::SetInt(setting, 1);
    StoredSettings::Save();
}

static Routine WaitForConsent()
{
    while (!EventLog::IsAllowed())
        co_await NextFrame();
}

// Takes the event as a string of its own, because the routine may outlive the caller's text while
// it waits.
static Routine CoTrackAfterConsent(std::string event)
{
    co_await WaitForConsent();
    Track(event);
}

static Routine CoStart()
{
    co_await WaitForConsent();
    ::Log::Info(Format("Attribution enabled: {0}", Enabled()));
    if (!Enabled())
        co_return;
    WLClient::AttributionID() = Device::ID(); // The events carry the same.
    Track("App Open");
    // The wait comes before the test, so the token is sent three seconds after "App Open" at the
    // earliest, then checked for every three seconds.
    do
        co_await Seconds(3);
    while (WLClient::NotificationToken().empty());
    ::Log::Info("The push token is handed to the attribution service");
    Track("Uninstall Token", {{"token", WLClient::NotificationToken()}});
}

void Start() { WLClient::Session::Start(CoStart()); }

bool Enabled() { return EventLog::IsAllowed() && WLModuleManager::Settings().EnableAttribution; }

void Log(std::string_view evtName) { Track(evtName); }
void LogAccountCreation() { WLClient::Session::Start(CoTrackAfterConsent("Onboarding - Account Creation")); }
void LogSoftCurrencyConsume(int value) { Track("spent credits", {{"Amount Spent", std::to_string(value)}}); }
void LogHardCurrencyConsume(int value) { Track("spent gems", {{"Amount Spent", std::to_string(value)}}); }

// The second text is the key of the stored flag. Renaming it would make the milestone count as
// unsent.
void TryLogFirstAchievement() { TrackOnce("Received First Achievement", "EverGetAchievementReward"); }
void TryLogPromptToPlayFirstGame() { TrackOnce("Onboarding - Prompt to Play First Game", "EverLogPromptToFirstGame"); }
void TryLogClickPlayFirstGame() { TrackOnce("Onboarding - Click Play First Game", "EverLogClickPlayFirstGame"); }

void TryLogTutorialComplete()
{
    // A call during the tutorial leaves the flag unset, so a later one can still report.
    if (!WLClient::IsInTutorial())
        TrackOnce("Onboarding - Tutorial Complete", "EverLogTutorialComplete");
}

} // namespace KSAppsFlyer
