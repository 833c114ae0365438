#include "app/start/boot_sequence.h"

#include "app/analytics/attribution.h"
#include "app/content/content_collection.h"
#include "app/content/fonts_bundle.h"
#include "app/content_source.h"
#include "app/login_helpers.h"
#include "app/platform.h"
#include "app/quit_question.h"
#include "app/start/check_credentials.h"
#include "app/start/games_sign_in.h"
#include "app/start/server_configuration.h"
#include "app/start/social_login.h"
#include "app/stop_watch.h"
#include "coreobjects/number_lists.h"
#include "coreobjects/records/game_config.h"
#include "engine/core/input.h"
#include "engine/services/credentials.h"
#include "engine/services/http.h"
#include "engine/services/stored_settings.h"
#include "kit/assetbundles/asset_bundle_loader.h"
#include "kit/assetbundles/asset_bundle_utility.h"
#include "kit/audio/audio_manager.h"
#include "kit/data_cache.h"
#include "kit/localization.h"
#include "kit/saved_keys.h"
#include "net/client/connection.h"
#include "net/client/login.h"
#include "net/client/matches/matchmaking.h"
#include "ui/windows/message_box.h"

using namespace KESTOVA::AssetBundles;
using namespace KESTOVA::Threadings;
using namespace KSGlobalDefine;
using namespace WLClientAssistant;
using KESTOVA::Coroutines::CoroutineManager;
using KSGlobalString::SVError;
using WLClient::ErrorCode;

REGISTER_COMPONENT(WLInitial, "Initial");

namespace {

constexpr double SignInTimeout = 30; // In real seconds. After this timeout the guest account is used.

Routine CoConnectToLogin(ErrorCode lastError)
{
    for (;;) {
        if (lastError == ErrorCode::TIMEOUT)
            WLClient::Disconnect();
        auto connection = ConnectToLogin();
        co_await connection;
        if (!connection.isError())
            co_return;
        lastError = connection.error();
        co_await WaitBeforeRetry();
    }
}

template <class Operation> RoutineOf<Operation> Timed(std::string_view label, Operation request)
{
    const KSStopWatch watch(label);
    co_await request;
    co_return request;
}

} // namespace

void WLInitial::OpenAppStorePage()
{
    const auto& rules = CoreObjects::GameConfig::InForce(WLModuleManager::Settings().GameConfigID);
    const std::string country = StoredSettings::Text(SAVEKEY_COUNTRY_CODE, rules.DefaultCountryCode());
    Platform::OpenPage(rules.StorePage(country));
}

Routine WLInitial::OnLoad()
{
    AudioManager::PlayBGM(m_LoadingClip);
    co_await Initial();
    co_await CheckCredentials();
    co_await Login(ErrorCode::WAITING);
    WLModuleManager::Instance->enableNotification(true);
    WLModuleManager::Instance->SkipAutoCloseLoading(true); // SelectModule() may wait for the server.
}

Routine WLInitial::Initial()
{
    const KSStopWatch watch("WLInitial.Initial()");
    const std::string source = KSAssetBundleSettings::SourceURL();
    for (std::optional<WaitNotice> offline; !Platform::HasNetwork(source);) {
        if (!UIMessage::Instance->isShown()) // The question whether to quit replaces it.
            offline.emplace(
                WLLocalization::Get(1091056, "Connection failed. Please check your network connection status."));
        co_await NextFrame();
    }
    CoroutineManager::Start(m_LookUp, LookupIP());
    Log::Info(Format("KsSocialAuth.Authenticate() : {0}", KsSocialAuth::Authenticate(false) ? "True" : "False"));
    m_SignInDeadline = Time::Real() + SignInTimeout;
    if (const auto loading = WLModuleManager::Loading()) {
        loading->DisplayCopyright(true);
        loading->InitContent();
    }
    co_await InitServerConfiguration();
    Log::Info("WLInitial.CheckProtocolVersion()");
    co_await CheckProtocolVersion();
    Log::Info("WLInitial.CheckProtocolVersion() Pass");
    co_await InitResources();
    InitDatabase();
    co_await Until([this] { return !m_LookUp.isInvoking(); });
}

Routine WLInitial::LookupIP()
{
    const KSStopWatch watch("WLClient.LookupIP()");
    const std::string source = KSAssetBundleSettings::SourceURL();
    const std::string service = source.empty() ? "" : source + "ip"; // Named: g++ 12 would destroy it twice.
    if (!StoredSettings::Has(SAVEKEY_PUBLIC_IP))
        co_await WLClient::LookupIP(service);
}

// "server.json"

Routine WLInitial::InitServerConfiguration()
{
    const KSStopWatch watch("WLInitial.InitServerConfiguration()");
    constexpr float pause = 0.5f;
    const std::string source = KSAssetBundleSettings::SourceURL();
    if (source.empty()) {
        Log::Warning("InitServerConfiguration: null KSAssetBundleSettings.SourceURL");
        co_return; // Falls back to the built-in addresses.
    }
    while (!co_await TryServerConfiguration(source + "server.json")) {
        Log::Error("InitServerConfiguration: error occurred, try again ...");
        co_await WaitBeforeRetry(pause);
    }
}

RoutineOf<bool> WLInitial::TryServerConfiguration(std::string url)
{
    constexpr int found = 200; // Any other status is an error page.
    constexpr double betweenNotes = 0.2;
    const HttpExchange answer = Http::Send({.Url = url, .TimeOut = WLClient::CONNECTION_TIMEOUT});
    while (!answer.Done()) {
        Log::Warning("InitServerConfiguration: !www.isDone");
        const double next = Time::Now() + betweenNotes;
        co_await Until([&] { return answer.Done() || Time::Now() > next; });
    }
    if (answer.Failed()) {
        Log::Warning(answer.Error());
        co_return false;
    }
    if (answer.Status() != found || answer.Text().empty()) {
        Log::Warning(Format("InitServerConfiguration: null ServerConfiguration. URL: {0}, Code:{1}, Raw Content: {2}, "
                            "BytesCnt: {3}",
                            url, answer.Status(), answer.Text(), answer.Received()));
        co_return false;
    }
    ServerConfiguration configuration;
    try {
        configuration = ServerConfiguration::Parse(answer.Text());
    } catch (const DataError& error) {
        Log::Warning(Format("InitServerConfiguration: Exception occurred: {0}", error.what()));
        co_return false;
    }
    if (configuration.ForceMaintenance) {
        co_await ShowRefusal(ErrorCode::ERROR_SERVER_MAINTENANCE, {});
        co_return false;
    }
    if (!configuration.FitsThisGame()) {
        co_await ShowRefusal(ErrorCode::ERROR_ABVERSION_NOT_MATCHED, {});
        co_return false;
    }
    Credentials::UseServer(configuration.Identity(KSAssetBundleSettings::SourceURL()));
    configuration.DeliverConnectionSettings(WLModuleManager::Settings());
    co_return true;
}

Routine WLInitial::CheckProtocolVersion()
{
    ErrorCode lastError = ErrorCode::WAITING;
    while (lastError != ErrorCode::SUCCEED) {
        co_await CoConnectToLogin(lastError);
        auto version = WLClient::CheckVersion();
        co_await version;
        lastError = version.error();
        if (version.isError())
            co_await ShowRefusal(lastError, SVError(ClientErrors::CheckVersion));
    }
}

// Content

Routine WLInitial::InitResources()
{
    const KSStopWatch watch("WLInitial.InitResources()");
    for (;;) {
        co_await PullAssetBundles();
        const auto fonts =
            AssetBundleLoader::LoadAssetAsync<WLFontsBundle>(WLFontsBundle::Package, WLFontsBundle::AssetName);
        const auto collection =
            AssetBundleLoader::LoadAssetAsync<WLContentCollection>("module/contentcollection", "contentcollection");
        co_await Async::WaitForCompletion(fonts);
        co_await Async::WaitForCompletion(collection);
        if (fonts->result() && collection->result()) {
            fonts->result()->ReplaceDefaultFonts();
            WLAssets::Collection = collection->result();
            co_return;
        }
        co_await UIMessage::Instance->WaitClick(WLLocalization::Get(1091052), RetryButton(), true);
    }
}

Routine WLInitial::PullAssetBundles()
{
    const std::string source = KSAssetBundleSettings::SourceURL();
    while (!source.empty() && !co_await TryToPull(source + std::string(AssetBundleUtility::GetPlatformName()) + "/"))
        co_await UIMessage::Instance->WaitClick(
            WLLocalization::Get(1091053, "Error downloading updates. Please try again."), RetryButton(), true);

    // No package in use has changed then, including the data sheet.
    if (AssetBundleLoader::TryReload())
        co_return;
    WLModuleManager::Instance->Restart();
    co_await EndTask();
}

RoutineOf<bool> WLInitial::TryToPull(std::string url)
{
    constexpr double megabyte = 1 << 20, minShown = 0.01;
    const auto info = AssetBundleLoader::PullInfoFromURL(url, std::string(AssetBundleUtility::GetPlatformName()));
    co_await Async::WaitForCompletion(info);
    if (const AsyncError* const error = info->error()) {
        Log::Error("[PullAssetBundles] " + error->Message);
        co_return false;
    }
    const RespositoryPullInfo missing = info->result();
    if (missing.pullList.empty())
        co_return true;

    const std::string question = Format(
        WLLocalization::Get(1091059, "Starwatch requires a {0:0.##}MB download of game content to proceed. We suggest "
                                     "you connect to WiFi."),
        std::max(static_cast<double>(missing.pullSize) / megabyte, minShown));
    while (!m_MayDownload) {
        m_IsAskingToDownload = true;
        m_MayDownload = co_await UIMessage::Instance->WaitClick(question, OKButton(), true) == UIMessage::BUTTON_1;
        m_IsAskingToDownload = false;
    }

    const Ref<UIMessage>& box = UIMessage::Instance;
    const AsyncOperation pull = AssetBundleLoader::Pull(missing);
    box->displayProgressive(true);
    box->SetVis_Recommand_WIFI(true);
    while (!pull->isDone()) {
        box->fillAmountAndShowPullSize(pull->progress(), missing.pullSize);
        co_await NextFrame();
    }
    box->SetVis_Recommand_WIFI(false);
    box->displayProgressive(false);
    if (const AsyncError* const error = pull->error())
        Log::Error("[PullAssetBundles] " + error->Message);
    co_return !pull->error();
}

// The open packages haven't changed, but the game may have shipped without its data sheet.
void WLInitial::InitDatabase()
{
    const KSStopWatch watch("WLInitial.InitDatabase()");
    if (!CoreObjectManager::Instance().loaded())
        WLModuleManager::Instance->LoadDataSheet();
}

// Login

Routine WLInitial::Login(ErrorCode lastError)
{
    const KSStopWatch watch("WLInitial.Login()");
    do {
        co_await CoConnectToLogin(lastError);
        lastError = co_await TryToLogin();
        // New content was published since the update check, or the server hasn't been started again since.
        if (lastError == ErrorCode::ERROR_ABVERSION_NOT_MATCHED)
            co_await GotoModule(WLModuleManager::INITIAL);
    } while (lastError != ErrorCode::SUCCEED);
    WLModuleManager::Instance->PlayerID(StoredSettings::Text(SAVEKEY_ACCOUNT_ID));
    InitTraining();
}

RoutineOf<ErrorCode> WLInitial::TryToLogin()
{
    Log::Info("WLInitial::Login(): waiting KsSocialAuth.IsAuthFinish...");
    co_await Until([this] { return KsSocialAuth::IsAuthFinish() || Time::Real() > m_SignInDeadline; });
    if (KsSocialAuth::IsAuthFinish())
        Log::Info("WLInitial::Login(): KsSocialAuth.IsAuthFinish :true");
    co_await Do_SocialLogin();
    const WLClient::SocialAccount& account = WLClient::OwnSocialAccount();
    Log::Info(Format("{0} Social_id: {1}:{2}", KsSocialAuth::Authenticated() ? "O" : "X",
                     static_cast<int>(account.Type),
                     account.ID.empty() ? "" : "***")); // Masked: the id is enough to log in.

    if (Credentials::Get(SAVEKEY_MEMBER_RCODE).empty()) {
        constexpr double beforeItsUse = 0.3; // Gives the servers time to replicate the code.
        const auto code = co_await Timed("WLClient.GetRCode()", WLClient::GetRCode());
        if (code.isError()) {
            co_await ShowRefusal(code.error(), SVError(ClientErrors::GetRCode));
            co_return code.error();
        }
        while (!Credentials::IsSaved()) { // The next start would make another account.
            const std::string full = Format(WLLocalization::Get(1600002004), Credentials::Folder().string());
            co_await UIMessage::Instance->WaitClick(full, RetryButton(), true);
        }
        co_await Seconds(beforeItsUse);
    }
    const auto member = co_await Timed("WLClient.MemberLogin()", WLClient::MemberLogin());
    if (member.isError()) {
        const bool isRead = co_await ShowRefusal(member.error(), SVError(ClientErrors::MemberLogin));
        // Only the login server's answer is trusted.
        if (isRead && member.error() == ErrorCode::ERROR_MEMBER_LOGIN_RCODE_FAIL) {
            KSDataCache::Clear();
            Credentials::Delete(SAVEKEY_MEMBER_RCODE);
        }
        co_return member.error();
    }
    auto lobby = ConnectToLobby();
    co_await lobby;
    if (lobby.isError()) {
        co_await WaitBeforeRetry();
        co_return lobby.error();
    }
    const auto login = co_await Timed("WLClient.Login()", WLClient::Login());
    if (login.isError()) {
        co_await ShowRefusal(login.error(), SVError(ClientErrors::Login));
        co_return login.error();
    }
    if (WLClient::Account())
        co_return ErrorCode::SUCCEED;
    const auto player = co_await Timed("WLClient.GetPlayerInfo()", WLClient::GetPlayerInfo());
    if (player.isError())
        co_await ShowError(ClientErrors::GetPlayerInfo, player.error());
    co_return player.error();
}

void WLInitial::InitTraining()
{
    TrainingData training = m_InitialTrainingSettings;
    if (WLClient::Account()->Tutorial_Steps() > 0) { // The player has passed it, perhaps on another device.
        training.Finished = true;
    } else if (StoredSettings::Has(SAVEKEY_TRAINING)) {
        try {
            const std::string stored = StoredSettings::Text(SAVEKEY_TRAINING);
            ReadValue(training, DataNode::FromJson(stored, std::string(SAVEKEY_TRAINING)));
        } catch (const DataError& error) {
            Log::Warning(error.what());
        }
    } else {
        const std::vector<std::int32_t> record = NumberLists::Values(WLClient::Account()->TutorialRecord());
        const auto resume = std::ranges::find_if(m_TrainingResumeList, [&](const TrainingDataResume& point) {
            return std::ranges::find(record, point.ChestID) != record.end();
        });
        if (resume != m_TrainingResumeList.end())
            training = resume->ResumeTo;
    }
    WLModuleManager::Instance->SavedTraining(std::move(training));
}

// What comes next

void WLInitial::OnLoaded() { StartTask(SelectModule()); }

Routine WLInitial::SelectModule()
{
    WLModuleManager& modules = *WLModuleManager::Instance;
    if (!modules.Training().Finished) {
        modules.LoadSavedTraining();
        co_return;
    }
    for (;;) {
        auto match = WLClient::MatchResume(0, WLBattleData::Attribute::ConnectionResume);
        co_await match;
        if (!match.isLostConnection()) {
            if (match.isError()) // A match loads the battle by itself.
                modules.LoadModule(WLModuleManager::LOBBY);
            co_return;
        }
        co_await ShowError(ClientErrors::MatchResume, match.error());
        co_await Login(match.error());
    }
}

// The back key

void WLInitial::OnUpdate()
{
    const auto& keys = World::Current().Get<Input>().Keys();
    const bool back = std::ranges::find(keys, KeyInput::Key::Back, &KeyInput::What) != keys.end();
    const auto loading = WLModuleManager::Loading();
    const bool isAsking = UIMessage::Instance->isShown() || (loading && loading->IsAskingForPolicies());
    if (!back || !isAsking)
        return;
    if (!QuitQuestion::Dismiss())
        StartTask(QuitQuestion::Ask([] { KSAppsFlyer::Log("App Close"); }));
}
