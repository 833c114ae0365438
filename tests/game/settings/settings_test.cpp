#include "app/wl_module_manager.h"
#include "datacenters/data_center.h"
#include "engine/graphics/screen.h"
#include "engine/services/stored_settings.h"
#include "engine/ui/controls/toggle.h"
#include "tests/game/game_test.h"
#include "tests/server/test_client.h"

namespace {

using SettingsTest = GameTest;

TEST_F(SettingsTest, SwitchesApplyAtOnceAndAfterARestart)
{
    const auto state = [] {
        return std::tuple(AudioManager::Instance->skipPlayBGM(), AudioManager::Instance->skipPlaySound(),
                          Screen::AntiAliasing(), WLModuleManager::Instance->TargetFrameRate());
    };
    m_Game.Reach("settings");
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
    m_Game.Shot("settings-german");
}

TEST_F(SettingsTest, ATransferCodeBringsAnotherAccountToThisDevice)
{
    m_Game.Reach("settings");
    m_Game.Tap("SETTING_WINDOW/Transfer");
    m_Game.Tap("TRANSFERACCOUNT_WINDOW/Request");
    m_Game.WaitForText("Shown/Valid", "598 s");
    m_Game.Shot("transfer");
    m_Game.SkipTime(600);
    m_Game.WaitForText("Shown/Code", "New code");

    TestClient oldDevice(m_Server);
    oldDevice.LogIn();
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
