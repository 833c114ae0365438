// Web pages inside the game, and where their links lead.
#include "app/web/deep_link.h"
#include "app/web/web_view_window.h"
#include "lobby/lobby.h"
#include "tests/game/game_test.h"

namespace {

class WebPages : public GameTest
{
protected:
    void Open(const std::string& address)
    {
        m_Game.Reach("lobby");
        UILobby::Instance->DoWork(ShowWindow<WebViewWindow>("WEBNEWS_WINDOW", address));
        m_Game.WaitFor("WEBNEWS_WINDOW/WebView");
        m_Game.WaitUntilGone("WebView/Busy", 600);
        m_Game.Wait(1);
    }

    void Follow(const std::string& link) { m_Game.WaitFor("WEBNEWS_WINDOW/WebView").Get<WebView>()->Follow(link); }
};

TEST_F(WebPages, ALinkIntoTheGameClosesTheWindowAndOpensThePage)
{
    Open("pages/news/it_it");
    m_Game.Shot("news");
    EXPECT_NE(m_Game.Text("WebView/Page").find("Welcome"), std::string::npos) << "in English, for want of Italian";

    int opened = 0;
    WLDeepLink::AddPage("page-town", UILobby::Instance, [&opened] { ++opened; });
    for (float y = 120; y < 900 && opened == 0; y += 12) // Down the left edge of the text, to its first link.
        m_Game.TapAt({80, y});
    EXPECT_EQ(std::exchange(opened, 0), 1);
    m_Game.WaitUntilGone("WEBNEWS_WINDOW");

    Open("pages/news/en_us");
    WLDeepLink::AddPage("page-guild", UILobby::Instance, [&opened] { ++opened; });
    Follow("BRIGHTFALL://DeepLink.InGame/LOBBY?cmd=GOTO&val=Page%2DGuild");
    EXPECT_EQ(opened, 1);
    m_Game.WaitUntilGone("WEBNEWS_WINDOW");

    ExpectError("unknown commend of link to 'buy'");
    ExpectError("unknown goto page of link to 'x%'");
    for (const char* const link :
         {"deeplink.ingame/lobby?cmd=buy&val=page-guild", "deeplink.ingame/lobby?cmd=goto&val=x%",
          "elsewhere/lobby?cmd=goto&val=page-guild", "deeplink.ingame/lobby?CMD=goto&val=page-guild", ""})
    {
        WLWebViewMessageHandler::MessageReceivedDelegate(std::string("brightfall://") + link, nullptr);
        EXPECT_FALSE(WLDeepLink::linkBehaviour().Value());
    }
    EXPECT_EQ(opened, 1);
}

TEST_F(WebPages, OnlyWebAddressesReachTheBrowser)
{
    Open("pages/news/de_dd");
    for (const char* const link : {"https://a.example/x", "browser://http://b.example", "file:///etc/passwd",
                                   "browser://file:///etc/passwd", "mailto:a@b.example", "/bin/sh", ""})
        Follow(link);
    EXPECT_EQ(m_OpenedPages, (std::vector<std::string>{"https://a.example/x", "http://b.example"}));
    EXPECT_TRUE(m_Game.IsShown("WEBNEWS_WINDOW"));
}

TEST_F(WebPages, AMissingPageCanBeTriedAgain)
{
    Open("pages/nothing/en_us");
    m_Game.Shot("news-missing");
    m_Game.Tap("Failure/Retry");
    m_Game.WaitFor("WebView/Failure", 600);
    EXPECT_EQ(m_Game.Text("WebView/Page"), "");
}

} // namespace
