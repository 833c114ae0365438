#include "coreobjects/records/calendar.h"
#include "engine/ui/controls/scroll_view.h"
#include "lobby/lobby.h"
#include "progression/news/news_window.h"
#include "tests/game/game_test.h"

namespace {

using NewsTest = GameTest;

TEST_F(NewsTest, TitlesLeadToTheirLinksAndPages)
{
    m_Game.Reach("lobby");
    for (int opening = 0; opening < 2; ++opening) {
        m_Game.Reach("news");
        EXPECT_EQ(m_Game.WaitFor("NEWS_WINDOW/Strip/Content").ChildCount(), 2u); // The third is still to come.
        EXPECT_EQ(m_Game.WaitFor("NEWS_WINDOW/Titles").ChildCount(), 3u);
        m_Game.Tap("COMMUNITY_TITLE");
        m_Game.Shot("news");
        EXPECT_TRUE(m_Game.WaitFor("Markers/First").Get<Toggle>()->On());
        const Vec2 headline = m_Game.PointOf("Strip/MISSIONS_HEADLINE");
        m_Game.Drag(headline + Vec2(150, 0), headline - Vec2(150, 0));
        m_Game.Wait(1);
        EXPECT_TRUE(m_Game.WaitFor("Markers/Second").Get<Toggle>()->On());

        m_Game.Tap("MISSIONS_TITLE");
        m_Game.WaitFor("MISSIONS_PAGE");
        EXPECT_FALSE(m_Game.IsShown("Article/Previous"));
        m_Game.Tap("Article/Next"); // Skips the link.
        m_Game.WaitFor("WELCOME_PAGE");
        EXPECT_FALSE(m_Game.IsShown("Article/Next"));
        m_Game.Shot("article");
        m_Game.Back();
    }
    EXPECT_EQ(m_OpenedPages.size(), 2u);
}

TEST_F(NewsTest, TheBadgeShowsUntilTheNewestTitleIsSeen)
{
    m_Game.Reach("lobby");
    m_Game.WaitFor("Portrait/Badge");
    m_Game.Reach("news");
    RestartBoth();
    m_Game.Wait(6);
    EXPECT_FALSE(m_Game.IsShown("Portrait/Badge"));
    m_Game.SkipTime(335 * 86400); // December's news have started.
    RestartBoth();
    m_Game.WaitFor("Portrait/Badge");
}

TEST_F(NewsTest, TheListScrollsToTheTitleThatIsAskedFor)
{
    m_Game.Reach("news");
    RectTransform::Of(m_Game.WaitFor("NEWS_WINDOW/Window"))->SizeDelta({840, 700}); // Too short for all titles.
    for (const auto& [title, scrolls] : {std::pair("NO_TITLE", false), std::pair("WELCOME_TITLE", true)}) {
        m_Game.Back();
        m_Game.WaitUntilGone("NEWS_WINDOW");
        ShowNews(title);
        m_Game.Wait(2);
        EXPECT_NEAR(m_Game.WaitFor("NEWS_WINDOW/List").Get<ScrollView>()->Position().y, scrolls ? 0 : 1, 0.01) << title;
    }
}

TEST_F(NewsTest, WhereTheGameIsNotTranslatedTheyAreEnglish)
{
    Language("fr_mf");
    m_Game.Reach("settings");
    EXPECT_EQ(m_Game.Text("Language/Choose"), "English");
    m_Game.Back();
    m_Game.Reach("news");
    EXPECT_EQ(m_Game.WaitFor("NEWS_WINDOW/Titles").ChildCount(), 3u);
}

TEST_F(NewsTest, AnAddressInTheSettingsReplacesTheWindow)
{
    m_Game.Reach("menu");
    ClientConfig().NewsURL("pages/news/{0}");
    m_Game.Tap("Frame/News");
    m_Game.WaitFor("WEBNEWS_WINDOW");
    EXPECT_FALSE(m_Game.IsShown("NEWS_WINDOW"));
}

} // namespace
