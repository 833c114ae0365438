#include "app/module_manager.h"
#include "app/start/games_sign_in.h"
#include "datacenters/data_center.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/toggle.h"
#include "kit/anti_aliasing.h"
#include "kit/localization.h"
#include "lobby/settings/account_requests.h"
#include "server/account/platform_accounts.h"
#include "server/rewards/gift_codes.h"
#include "tests/app/test_games_service.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"

namespace {

using SettingsTest = GameTest;

TEST_F(SettingsTest, SwitchesApplyAtOnceAndAfterARestart)
{
    const auto state = [] {
        const auto smoothing = World::Current().Root().GetInChildren<FMAA>(true); // On the map's camera.
        const bool isSmooth = Screen::AntiAliasing() && !smoothing.empty() && smoothing.front()->Enabled();
        return std::tuple(AudioManager::Instance->skipPlayBGM(), AudioManager::Instance->skipPlaySound(), isSmooth,
                          WLModuleManager::Instance->TargetFrameRate());
    };
    m_Game.Reach("settings");
    m_Game.Shot("settings");
    EXPECT_EQ(state(), std::tuple(false, false, true, 30));
    for (const char* const name : {"Music", "Sound", "AntiAliasing", "HighFrameRate"})
        m_Game.Tap(Format("{0}/Switch", name));
    EXPECT_EQ(state(), std::tuple(true, true, false, 60));
    EXPECT_EQ(StoredSettings::Text("BackgroundMusic"), "True");

    RestartBoth();
    EXPECT_EQ(state(), std::tuple(true, true, false, 60));
    m_Game.Reach("settings");
    EXPECT_FALSE(m_Game.WaitFor("Music/Switch").Get<Toggle>()->On());
    EXPECT_TRUE(m_Game.WaitFor("HighFrameRate/Switch").Get<Toggle>()->On());

    m_Game.Tap("SETTING_WINDOW/Privacy");
    m_Game.Tap("SETTING_WINDOW/Support");
    ASSERT_EQ(m_OpenedPages.size(), 2u);
    EXPECT_EQ(m_OpenedPages[0], "https://starwatch.example/privacy");
    EXPECT_TRUE(m_OpenedPages[1].starts_with("mailto:support@starwatch.example?subject=Report%20Issue%28ID%3A"));
}

TEST_F(SettingsTest, TheLanguageChangesOnlyWhenConfirmed)
{
    m_Game.Reach("settings");
    m_Game.Tap("Language/Choose");
    m_Game.PointOf("LANG_WINDOW/de_dd");
    m_Game.Shot("languages");
    m_Game.Tap("LANG_WINDOW/de_dd");
    m_Game.Answer(2);
    m_Game.Frame();
    EXPECT_TRUE(m_Game.WaitFor("LANG_WINDOW/en_us").Get<Toggle>()->On());
    m_Game.Tap("LANG_WINDOW/de_dd");
    m_Game.Answer(1);
    m_Game.WaitForText("PageBar/Cards/Caption", "Karten");

    RestartBoth();
    m_Game.Reach("settings");
    EXPECT_EQ(m_Game.Text("Language/Choose"), "Deutsch");
}

TEST_F(SettingsTest, AGiftCodeWorksOnceInAnyCase)
{
    m_Game.Reach("settings");
    IssueGiftCode(*m_Server, "STARS", 520000001);
    for (const auto& [code, text] : {std::pair("moon", 1001034), {"stars", 1001035}, {"Stars", 1001033}}) {
        m_Game.Type("Gift/Code", code);
        m_Game.Tap("Gift/Redeem");
        EXPECT_EQ(m_Game.WaitForMessage(), WLLocalization::Get(text));
        m_Game.Wait(1);
        m_Game.Shot(Format("gift-{0}", text));
        m_Game.Answer();
        m_Game.Wait(1);
        for (int taps = 0; taps < 30 && m_Game.IsShown("OPEN_CHEST_WINDOW"); ++taps) {
            m_Game.Tap("OPEN_CHEST_WINDOW/Next");
            m_Game.Wait(1);
        }
    }
}

TEST_F(SettingsTest, TheTermsWindowOpensAndCloses)
{
    m_Game.Reach("lobby");
    ShowUsertermWindow();
    m_Game.PointOf("USERTERM_WINDOW/Close");
    m_Game.Shot("terms");
    m_Game.Tap("USERTERM_WINDOW/Close");
    m_Game.WaitUntilGone("USERTERM_WINDOW");
}

TEST_F(SettingsTest, APlayerWhoSignsInLateIsLinkedOnceThePlatformConfirmsIt)
{
    m_Game.Reach("lobby");
    const auto service = std::make_shared<TestGamesService>();
    KsSocialAuth::Service = service;
    m_Game.Tap("Strip/Settings");
    m_Game.Tap("SETTING_WINDOW/Connect");
    service->Answer(true);
    EXPECT_NE(m_Game.WaitForMessage().find("1038"), std::string::npos);
    m_Game.Answer();

    m_Server->Service<PlatformAccounts>().Confirm = [](const auto&, auto) { return true; };
    m_Game.Tap("SETTING_WINDOW/Connect");
    m_Game.WaitForText("SETTING_WINDOW/Connect", WLLocalization::Get(1001010));
    EXPECT_EQ(Player().Account.SocialID(), service->UserID());
    EXPECT_EQ(StoredSettings::Text("SocialID"), service->UserID()); // Else the next start would ask whose it is.
}

TEST_F(SettingsTest, ATransferCodeBringsAnotherAccountToThisDevice)
{
    m_Game.Reach("settings");
    m_Game.Tap("SETTING_WINDOW/Transfer");
    m_Game.Tap("TRANSFERACCOUNT_WINDOW/Request");
    m_Game.WaitFor("Shown/Valid");
    m_Game.Shot("transfer");
    m_Game.WaitForText("Shown/Valid", "598 s");
    m_Game.SkipTime(600);
    m_Game.WaitForText("Shown/Code", "New code");

    TestClient oldDevice(m_Server);
    oldDevice.LogIn();
    m_Server->Transactions.Run([&] { // The player has been through the tutorial there.
        CoreObjects::Account& account = m_Server->Accounts.Find(oldDevice.ID)->Account;
        account.Tutorial_Steps(500);
        account.Tutorial_SpecialSteps(-1);
    });
    const std::string code =
        oldDevice.Ask(WLClient::NetApplyAccountTransfer{{""}, {oldDevice.Code}, {""}}).transferCode.Text;
    m_Game.Type("TRANSFERACCOUNT_WINDOW/Input", "WRONG");
    m_Game.Tap("TRANSFERACCOUNT_WINDOW/Transfer");
    EXPECT_NE(m_Game.WaitForMessage().find("1024"), std::string::npos);
    m_Game.Answer();
    m_Game.Type("TRANSFERACCOUNT_WINDOW/Input", code);
    LoseAnswerTo<WLClient::NetBindAccountTransferCode>();
    m_Game.Tap("TRANSFERACCOUNT_WINDOW/Transfer");
    m_Game.WaitUntil("the other account", [&] { return DataCenter::Account().SerialNumber() == oldDevice.ID; });
    m_Game.Reach("cards");
}

} // namespace
