#include "tests/app/start_up.h"

#include "app/login_helpers.h"
#include "engine/core/input.h"
#include "kit/assetbundles/text_asset.h"
#include "kit/localization.h"
#include "server/server_client.h"
#include "tests/expected_errors.h"

using namespace WLClient;
using KESTOVA::AssetBundles::AssetBundleLoader;

namespace {

constexpr const char* Maintenance = "Sorry, the servers are under maintenance. Please try again later.";
constexpr const char* NoServer = "Unable to connect to the server. Please check your network connection. (1004)";
constexpr const char* OtherVersion =
    "Update required. The game and the server have different versions: update both, then start the server again.";
constexpr const char* Error = "An error has occurred. Please try again.";

} // namespace

TEST_F(StartUp, LeadsANewPlayerIntoTheLobbyAndReusesTheAccount)
{
    StoredSettings::Delete(KSGlobalDefine::SAVEKEY_POLICIES_ACCEPTED);
    Program::Main();
    ASSERT_TRUE(RunUntil([] {
        const Ref<UILoading> loading = WLModuleManager::Loading();
        return loading && loading->AcceptPolicies()->Object().ActiveInTree();
    }));
    WLModuleManager::Loading()->AcceptPolicies()->OnClick();
    ASSERT_EQ(Message(), "");
    const std::int64_t player = AccountSerial();
    EXPECT_TRUE(Account());
    EXPECT_EQ(StoredSettings::Text(KSGlobalDefine::SAVEKEY_PUBLIC_IP), "127.0.0.1");

    WLModuleManager::Instance->Restart();
    RunUntil([] { return !IsInLobby(); });
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(AccountSerial(), player);
    EXPECT_TRUE(Account());
}

// In start-up order: each failure is shown, and is resolved before the player closes its message.
TEST_F(StartUp, ReportsEveryFailureAndRetries)
{
    ExpectError("InitServerConfiguration: error occurred");
    const struct
    {
        std::int16_t Request;
        ErrorCode Code;
        std::string Expected;
    } refusals[] = {
        {NetCheckVersion::Op, ErrorCode::ERROR_SERVER_MAINTENANCE, Maintenance},
        {NetCheckVersion::Op, ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED, "Update required."},
        {NetCheckVersion::Op, ErrorCode::ERROR_MEMBER_LOGIN_WAIT_FOR_STORE,
         "Awaiting the latest release. Please check back again soon!"},
        {NetCheckVersion::Op, ErrorCode::FAILED, std::string(Error) + " (1003)"},
        {NetGetRCode::Op, ErrorCode::ERROR_SERVER_MAINTENANCE, Maintenance},
        {NetGetRCode::Op, ErrorCode::FAILED, "Connection failed. Please try again later. (1001)"},
        {NetMemberLogin::Op, ErrorCode::ERROR_SERVER_MAINTENANCE, Maintenance},
        {NetMemberLogin::Op, ErrorCode::FAILED, "Login failed. Please try again later. (1002)"},
        {NetLogin::Op, ErrorCode::ERROR_ACCOUNT_SUSPENDED, "Suspended"},
        {NetLogin::Op, ErrorCode::FAILED, NoServer},
        {NetLogin::Op, ErrorCode::ERROR_ABVERSION_NOT_MATCHED, OtherVersion},
        {NetQueryUnfinishedGame::Op, ErrorCode::DISCONNECTED,
         "Unable to connect to the server. Please check your network connection. (1011)"},
    };
    bool hasNetwork = false;
    const auto network = std::exchange(Platform::HasNetwork, [&](std::string_view) { return hasNetwork; });
    m_Web.Say("/server.json", 500, R"({"DeliveredIP":"10.0.0.1"})"); // Must be ignored.
    Program::Main();

    RunUntil([] { return UIMessage::Instance && UIMessage::Instance->isShown(); });
    EXPECT_EQ(UIMessage::Instance->Content(), "Connection failed. Please check your network connection status.");
    hasNetwork = true;
    Run(2);
    EXPECT_FALSE(UIMessage::Instance->isShown());
    m_Web.Say("/server.json", 200, R"({"ForceMaintenance":true})");
    EXPECT_EQ(Message(), Maintenance);
    m_Server->Refused[refusals[0].Request] = refusals[0].Code;
    m_Server->MaintenanceEnd = 0xffffffff;
    m_Web.ClearOverride("/server.json");
    Press();

    for (std::size_t i = 0; i < std::size(refusals); ++i) {
        EXPECT_EQ(Message(), refusals[i].Expected) << i;
        m_Server->Refused.clear();
        if (i + 1 < std::size(refusals))
            m_Server->Refused[refusals[i + 1].Request] = refusals[i + 1].Code;
        Press();
    }
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(m_OpenedPages, 1);
    Platform::HasNetwork = network;
}

TEST_F(StartUp, TellsThatItIsOfflineAlsoAfterTheQuestionWhetherToQuit)
{
    const auto network = std::exchange(Platform::HasNetwork, [](std::string_view) { return false; });
    Program::Main();
    const auto isShown = [] { return UIMessage::Instance && UIMessage::Instance->isShown(); };
    RunUntil(isShown);
    const std::string offline = UIMessage::Instance->Content();
    m_World.Get<Input>().Add({.What = KeyInput::Key::Back, .Text = {}});
    RunUntil([] { return ShownButton(1) != nullptr; });
    EXPECT_NE(UIMessage::Instance->Content(), offline);
    Press(1);
    Run(1);
    EXPECT_TRUE(isShown());
    EXPECT_EQ(UIMessage::Instance->Content(), offline);
    Platform::HasNetwork = network;
}

TEST_F(StartUp, ARefusalWaitsWhileThePlayerIsAskedWhetherToQuit)
{
    m_Server->Refused[NetCheckVersion::Op] = ErrorCode::ERROR_MEMBER_LOGIN_CLIENT_OUTDATED;
    Program::Main();
    EXPECT_EQ(Message(), "Update required.");
    m_World.Get<Input>().Add({.What = KeyInput::Key::Back, .Text = {}});
    Run(5);
    EXPECT_EQ(UIMessage::Instance->Content(), "Quit Starwatch?");
    EXPECT_EQ(m_OpenedPages, 0);
    Press(1);
    Run(5);
    EXPECT_EQ(Message(), "Update required.");
    Press();
    Run(1);
    EXPECT_EQ(m_OpenedPages, 1);
}

TEST_F(StartUp, TakesNothingFromAServerOfAnotherVersion)
{
    ExpectError("InitServerConfiguration: error occurred");
    WriteContent(m_Offered, Version(2));
    m_Web.Say("/server.json", 200, R"({"ServerID":"made before there were versions"})");
    Program::Main();
    EXPECT_EQ(Message(), OtherVersion);
    m_Web.Say("/server.json", 200, R"({"ServerID":"a","SharedVersion":"another"})");
    for (int i = 0; i < 5; ++i) { // However often and long the player tries.
        Run(5);
        Press();
        EXPECT_EQ(Message(), OtherVersion);
    }
    EXPECT_EQ(m_Server->Accounts.All().size(), 0u);
    m_Web.ClearOverride("/server.json");
    Press();
    EXPECT_NE(Message(), OtherVersion); // It asks for the download.
}

TEST_F(StartUp, WaitsForUnavailableServers)
{
    ExpectError("client connect fail");
    m_Server.Stop();
    Program::Main();
    Run(10);
    EXPECT_FALSE(UIMessage::Instance->isShown());
    m_Server.Restart();
    EXPECT_EQ(Message(), "");
}

TEST_F(StartUp, KeepsTheLoadingScreenWhileItAsksForAnUnfinishedMatch)
{
    Program::Main();
    RunUntil([] { return WLModuleManager::Instance->current() && !WLModuleManager::Instance->isLoading(); });
    for (int frame = 0; frame < 100; ++frame) { // The server doesn't answer yet.
        m_Server.Time.Advance(0.01);
        m_World.Frame();
    }
    EXPECT_TRUE(WLModuleManager::Loading()->Show());
    EXPECT_EQ(Message(), "");
}

TEST_F(StartUp, GetsAnotherAccountWhenItsCodeIsRefused)
{
    Credentials::Set(KSGlobalDefine::SAVEKEY_MEMBER_RCODE, "of another server");
    Program::Main();
    EXPECT_EQ(Message(), "Refused code");
    Press();
    EXPECT_EQ(Message(), "");
    EXPECT_TRUE(Account());
}

TEST_F(StartUp, RestartsWhenLoadedContentHasChanged)
{
    ExpectError("[PullAssetBundles]");
    constexpr const char* question = "Starwatch requires a 0.01MB download of game content to proceed. We suggest you "
                                     "connect to WiFi.";
    WriteContent(m_Offered, Version(2));
    m_Web.Interrupt("/StandaloneLinux/default", "PK");
    Program::Main();
    EXPECT_EQ(Message(), question);
    UIMessage::Instance->Hide(); // That doesn't count as consent.
    RunUntil([] { return ShownButton(0) != nullptr; });
    EXPECT_EQ(Message(), question);
    Press();
    Run(0.1);
    EXPECT_EQ(Message(), "Error downloading updates. Please try again.");
    Press();
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(WLModuleManager::Settings().VersionSuffix, "v2");
}

TEST_F(StartUp, LoadsADataSheetThatWasNotShipped)
{
    std::vector<PackedPackage> packages = Version(1);
    std::erase_if(packages, [](const PackedPackage& package) { return package.Name == "module/alldatasheet"; });
    WriteContent(m_Shipped, packages);
    KESTOVA::AssetBundles::AssetBundleLoader::Open(m_Data.Path(), m_Shipped);
    Program::Main();
    EXPECT_EQ(Message(), "");
    EXPECT_TRUE(Account());
}

TEST_F(StartUp, UsesTheShippedDataSheetUntilABrokenOneThatWasPublishedIsReplaced)
{
    ExpectError("The data sheet can't be loaded");
    std::vector<PackedPackage> packages = Version(1);
    PackedPackage& tables = *std::ranges::find(packages, "module/alldatasheet", &PackedPackage::Name);
    std::string& sheet = tables.Files.begin()->second;
    const std::string whole = sheet;
    sheet.resize(sheet.size() / 2);
    WriteContent(m_Offered, packages);
    Program::Main();
    EXPECT_NE(Message(), "");
    Press(); // It is downloaded.
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(WLLocalization::Get(1091090), "Cancel");

    sheet = whole;
    tables.Text = "mended";
    WriteContent(m_Offered, packages);
    WLModuleManager::Instance->Restart();
    RunUntil([] { return !IsInLobby(); });
    EXPECT_NE(Message(), "");
    Press();
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(AssetBundleLoader::LoadAsset<TextAsset>("module/alldatasheet", "text")->Bytes, "mended");
}

TEST_F(StartUp, ResumesTheTutorialFromTheAccount)
{
    Program::Main();
    EXPECT_EQ(Message(), "");
    EXPECT_EQ(WLModuleManager::Instance->SavedTraining().Step, 0);
    m_Server->Accounts.Find(AccountSerial())->Account.TutorialRecord("3,12,x");
    for (const int step : {0, 7}) { // The value stored on this device takes precedence.
        WLModuleManager::Instance->Restart();
        RunUntil([] { return !IsInLobby(); });
        EXPECT_EQ(Message(), "");
        EXPECT_EQ(WLModuleManager::Instance->SavedTraining().Step, step);
        StoredSettings::Delete(KSGlobalDefine::SAVEKEY_TRAINING);
    }
    // An account that has been further than the training was moved to a device in the middle of it.
    WLModuleManager::Instance->SavedTraining({"TRACED", 3, false});
    m_Server->Accounts.Find(AccountSerial())->Account.Tutorial_Steps(10);
    WLModuleManager::Instance->Restart();
    RunUntil([] { return !IsInLobby(); });
    EXPECT_EQ(Message(), "");
    EXPECT_TRUE(WLModuleManager::Instance->SavedTraining().Finished);
}

// A lost connection

TEST_F(StartUp, RestoresALostConnectionOnce)
{
    Program::Main();
    EXPECT_EQ(Message(), "");
    m_Server.Restart();
    m_Server->Refused[NetMemberLogin::Op] = ErrorCode::FAILED;
    const auto begin = [this] {
        const auto task = std::make_shared<RoutineTask>(WLClientAssistant::Reconnect(ErrorCode::DISCONNECTED));
        m_World.Tasks().Start(task);
        return task;
    };
    const auto first = begin(), second = begin();
    RunUntil([] { return ShownButton(0) != nullptr; });
    EXPECT_EQ(UIMessage::Instance->Content(), "Log in again");
    m_Server->Refused.clear();
    Press();
    EXPECT_TRUE(RunUntil([&] { return !first->Running(); }));
    m_World.Frame();
    EXPECT_FALSE(second->Running());
    EXPECT_FALSE(UIMessage::Instance->isShown());

    // The lobby's ping detects it, unless the game is paused.
    const auto isThere = [&] { return m_Server->Accounts.Find(AccountSerial())->Client != nullptr; };
    const auto isBack = [&] { return isThere() && Slot<NetPing>().error() == ErrorCode::SUCCEED; };
    m_Server.Restart();
    EXPECT_TRUE(RunUntil(isBack));
    m_World.Get<Input>().OnPause(true);
    m_Server.Restart();
    Run(6);
    EXPECT_FALSE(isThere());
    m_World.Get<Input>().OnPause(false);
    EXPECT_TRUE(RunUntil(isBack));

    // Also when an earlier recovery was never continued.
    Disconnect();
    EXPECT_TRUE(RunUntil([&] { return !isThere(); }));
    EXPECT_TRUE(RunUntil(isBack));
}

TEST_F(StartUp, StaysOutOnceThePlayerWasLoggedOut)
{
    Program::Main();
    EXPECT_EQ(Message(), "");
    ServerPlayer& player = *m_Server->Accounts.Find(AccountSerial());
    player.Client->Send(NetUserKickAck{});
    player.Client->LogOut();
    for (int i = 0; i < 2; ++i) {
        RunUntil([] { return ShownButton(0) != nullptr; });
        EXPECT_EQ(UIMessage::Instance->Content(), "Kicked");
        UIMessage::Instance->Hide();
    }
    Disconnect();
    m_World.Tasks().Start(std::make_shared<RoutineTask>(WLClientAssistant::Reconnect(ErrorCode::DISCONNECTED)));
    Run(12);
    EXPECT_EQ(UIMessage::Instance->Content(), "Kicked");
    EXPECT_FALSE(player.Client);
}
