// Asks players who have collected some aliens to rate the game: at most once a day and three times a year, and never
// again once they have gone to the store. RateGame_WINDOW.
#include "app/platform.h"
#include "app/start/boot_sequence.h"
#include "datacenters/data_center.h"
#include "datacenters/json_text.h"
#include "datacenters/player_progress.h"
#include "engine/core/clock.h"
#include "engine/services/device.h"
#include "engine/services/stored_settings.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "lobby/lobby.h"
#include "lobby/lobby_popups.h"
#include "lobby/settings/account_requests.h"
#include "net/client/login.h"
#include "net/client/tutorial.h"
#include "ui/scene_guide.h"
#include "ui/windows/animated_window.h"

#include <ctime>
#include <nlohmann/json.hpp>

class UIRateGameWindow final : public UIAnimatedWindow
{
public:
    static void Describe(auto& type)
    {
        UIAnimatedWindow::Describe(type);
        type.Field("Stars", &UIRateGameWindow::StarsGroup);
        type.Field("Content", &UIRateGameWindow::m_Content);
        type.Field("Captions", &UIRateGameWindow::m_ButtonContents);
        type.Method("Click", &UIRateGameWindow::Click);
    }

    // Two answers: 1 or 2. 0 when the player has closed the window instead.
    RoutineOf<int> Ask(int contentID, int firstID, int secondID, bool withStars)
    {
        SetText(m_Content, WLLocalization::Get(contentID));
        SetText(m_ButtonContents.at(0), WLLocalization::Get(firstID));
        SetText(m_ButtonContents.at(1), WLLocalization::Get(secondID));
        SetActive(StarsGroup, withStars);
        m_Clicked = 0;
        if (!isShown())
            Show();
        while (m_Clicked == 0 && isShown())
            co_await NextFrame();
        co_return m_Clicked;
    }

private:
    void Click(int button) { m_Clicked = button; }

    Ref<SceneObject> StarsGroup;
    Ref<Label> m_Content;
    std::vector<Ref<Label>> m_ButtonContents;
    int m_Clicked = 0;
};
REGISTER_COMPONENT(UIRateGameWindow, "RateGameWindow");

namespace {

constexpr int AliensForPrompt = 9, AliensForFirstPrompt = 3; // The second prompt comes with all 21 aliens.
constexpr int PromptsInYear = 3;
constexpr int WentToStore = -1;

// The settings of this version.
std::string RateKey(std::string_view name) { return std::string(Device::ApplicationVersion()) + std::string(name); }
std::string CounterKey() { return RateKey(KSGlobalDefine::SAVEKEY_ALREADY_STORECOMMENT); }
std::string DayKey() { return RateKey(KSGlobalDefine::SAVEKEY_STORECOMMENT_DAY); }
std::string YearCountKey() { return RateKey(KSGlobalDefine::SAVEKEY_STORECOMMENT_THIS_YEAR_COUNT); }

std::string LocalDay()
{
    const std::time_t now = Time::UtcSeconds();
    std::tm local{};
    localtime_r(&now, &local);
    return Format("{0:0000}-{1:00}-{2:00}", local.tm_year + 1900, local.tm_mon + 1, local.tm_mday);
}

// On this device and on the server, which remembers it for a new installation.
// Without waiting for the answer: meanwhile the player may begin a search for a match, which the question would end.
void StoreRateCounter(int counter)
{
    StoredSettings::SetInt(CounterKey(), counter);
    StoredSettings::Save();
    const std::string record = nlohmann::ordered_json{{"key", CounterKey()}, {"vaule", counter}}.dump();
    WLClient::SetRateGameSync(record); // An error doesn't matter: the next prompt sends it again.
}

enum class eRateGameStatus
{
    NewPlayer,
    VersionChange,
    OldPlayer // The counter of this version is on the device.
};

// A new installation gets the counter back from the server.
eRateGameStatus RestoreRateCounter()
{
    if (StoredSettings::Has(CounterKey()))
        return eRateGameStatus::OldPlayer;
    const std::string text = DataCenter::Account().RateGame();
    const JsonText record(text);
    if (text.empty()) {
        Log::Info("[GoToStoreComment()] new player");
        return eRateGameStatus::NewPlayer;
    }
    if (record["key"].Text().empty() || !record["vaule"].AsInt()) {
        Log::Error("[GoToStoreComment()] cant trans data to json.");
        return eRateGameStatus::NewPlayer;
    }
    if (record["key"].Text() != CounterKey()) {
        Log::Info("[GoToStoreComment()] new version");
        return eRateGameStatus::VersionChange;
    }
    Log::Info("[GoToStoreComment()] restore ");
    StoredSettings::SetInt(CounterKey(), record["vaule"].Int());
    return eRateGameStatus::OldPlayer;
}

int ThresholdOf(int counter) { return counter * AliensForPrompt + AliensForFirstPrompt; }

Routine Do_Show_RateGameWindow()
{
    const UIWindowAsyncOperation<UIRateGameWindow> load =
        UIWindowManager::LoadWindowAsync<UIRateGameWindow>("RateGame_WINDOW");
    co_await KESTOVA::Threadings::Async::WaitForCompletion(load);
    const Ref<UIRateGameWindow> window = load->result();
    if (!window)
        co_return;
    const int opinion = co_await window->Ask(1091201, 1091202, 1091203, true);
    if (opinion == 1) {
        StoreRateCounter(WentToStore);
        WLInitial::OpenAppStorePage();
    } else if (opinion == 2 && co_await window->Ask(1091211, 1091212, 1091213, false) == 1) {
        OpenSupportMail("Report feedback(ID:{0})");
    }
    if (window && window->isShown())
        window->Close();
    co_await WaitWhileDisplayed(window);
}

Routine Do_GoToStoreComment()
{
    if (WLClient::IsInTutorial())
        co_return;
    const int aliens = KSGameTools::NumberOfAlienObtained(DataCenter::Account());
    const eRateGameStatus status = RestoreRateCounter();
    constexpr std::string_view names[] = {"NewPlayer", "VersionChange", "OldPlayer"};
    Log::Info(Format("RateGame Staus ={0}", names[static_cast<std::size_t>(status)]));
    if (status == eRateGameStatus::NewPlayer)
        StoreRateCounter(1);
    else if (status == eRateGameStatus::VersionChange) // Its first prompt comes with the next few aliens.
        StoreRateCounter(aliens / AliensForPrompt + 1);
    const auto counter = static_cast<int>(StoredSettings::Int(CounterKey(), 1));
    const std::string today = LocalDay(), lastDay = StoredSettings::Text(DayKey());
    const bool isSameYear = lastDay.substr(0, 4) == today.substr(0, 4);
    const auto inYear = isSameYear ? StoredSettings::Int(YearCountKey()) : 0;
    if (counter < 0 || aliens < ThresholdOf(counter) || lastDay == today || inYear >= PromptsInYear)
        co_return;
    while (UIWindowManager::Instance->TopWindow() || !UILobby::Instance->IsAtHome() || UIGuide::IsLeading())
        co_await Seconds(0.1);

    StoreRateCounter(counter + 1);
    StoredSettings::SetText(DayKey(), today);
    StoredSettings::SetInt(YearCountKey(), inYear + 1);
    StoredSettings::Save();
    co_await Do_Show_RateGameWindow();
}
ADD_LOBBY_POPUP(RateGame, Do_GoToStoreComment);

} // namespace
