// A lobby with the local server behind it, in one process. The player has an account there.
#pragma once

#include "datacenters/data_center.h"
#include "engine/services/credentials.h"
#include "engine/services/stored_settings.h"
#include "kit/saved_keys.h"
#include "lobby/ui_lobby.h"
#include "net/client/wl_client.h"
#include "tests/server/game_server.h"
#include "tests/ui/windows_test.h"

// Stands in for the game's start.
class StartModule final : public WLModule
{
};

// Each test gets empty settings, a server with one account and a module manager that loads its
// templates from memory. Tests usually call Enter first and then drive the client with frames; the
// server answers only inside RunUntil.
class Lobby : public WindowsTest
{
protected:
    Lobby()
    {
        StoredSettings::Open({});
        Credentials::Open({});
        // The same code as the account's below, so the client logs in as that player.
        Credentials::Set(KSGlobalDefine::SAVEKEY_MEMBER_RCODE, "code");
        CoreObjectManager::Instance().loadBinary(EmptyTables());
        // Outside is shared by all tests, so the destructor empties it again.
        DataCenter::Outside.Account = [] { return WLClient::Account(); };
        m_Server->Accounts.Create("code").Account.Gold(1234);
        m_Modules.Enabled(false); // It begins with no module of its own.
        WLModuleManager::Settings().LobbyAddress = {m_Server->LobbyAddress().Address, m_Server->LobbyAddress().Port};
    }
    ~Lobby() override
    {
        CoreObjectManager::Instance().unload();
        DataCenter::Outside = {};
    }

    // Most often the clock stands meanwhile.
    template <class Function> void RunUntil(Function isDone, double frameSeconds = 0)
    {
        // The condition also steps the client, so server and client move on together. A failed
        // assertion leaves only this function, and the test goes on after the call.
        ASSERT_TRUE(m_Server.ServeUntil([&] {
            Frame(frameSeconds);
            return isDone();
        }));
    }
    void Enter()
    {
        m_Modules.LoadModule(WLModuleManager::LOBBY);
        RunUntil([this] { return !m_Modules.isLoading(); });
        ASSERT_TRUE(UILobby::Instance);
    }

    std::string Message() const
    {
        // The label is looked up only while a message shows; otherwise the text is empty.
        return m_Message.isShown() ? m_Screen.Find("Message/Dialog/Frame/Text")->Get<Label>()->Text() : "";
    }
    // Clicks the named button directly, without a pointer. It hides the base class's Press for
    // points.
    void Press(const char* button)
    {
        Frames(2.1); // Some buttons come late.
        m_Screen.Find("Message/Dialog/Frame")->Find(button)->Get<Button>()->OnClick();
        Frame(0);
    }
    void PressBack()
    {
        m_World.Get<Input>().Add(KeyInput{KeyInput::Key::Back, {}});
        Frame();
    }

    TestServer m_Server;
    MemoryContent m_Content{{{"settings.yaml", "{}"},
                             {"templates/resource/mod/INITIAL.yaml", "StartModule: {}"},
                             {"templates/resource/mod/LOBBY.yaml", R"(
Rect: { size: [900, 1600] }
Lobby: { UserPanel: Strip, Pages: Pages, HomePage: Pages/Town, BusyIcon: Busy }
children:
  - name: Pages
    Rect: { anchor: stretch }
    PagedRect: { Content: Pages }
    children: [{ name: Shop, Rect: {} }, { name: Town, Rect: {} }]
  - name: Strip
    UserPanel: { Trophy: Strip/Trophy, StarSand: Strip/Gold, StarStone: Strip/Stones }
    children:
      - { name: Trophy, Label: {}, GrowingNumber: {} }
      - { name: Gold, Label: {}, GrowingNumber: {} }
      - { name: Stones, Label: {}, GrowingNumber: {} }
  - { name: Busy, active: false }
)"},
                             {"templates/resource/window/MAIL_WINDOW.yaml", "Window: {}"}}};
    // Built after the server and the content but before the constructor's body, which can
    // therefore disable it.
    WLModuleManager& m_Modules = m_World.Create("Modules").Add<WLModuleManager>();
};
