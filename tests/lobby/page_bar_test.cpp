/*
 * Checks that a bar of toggles and a set of pages stay in step, whichever of them the player uses,
 * and that pages can be dragged only while a panel is active. The fixture builds the whole lobby
 * from one template, and the tests drive it with pointer input and frames.
 */
#include "lobby/page_bar.h"

#include "lobby/paged_rect_interactive_enabler.h"
#include "tests/ui/windows_test.h"

namespace {

class PageBar : public WindowsTest
{
protected:
    SceneObject& m_Lobby = Make(R"(
name: Lobby
Rect: { anchor: stretch }
children:
  - name: Pages
    Rect: { anchor: stretch }
    Image: {}
    PagedRect: { Content: Pages/Content, Page: 1 }
    children:
      - name: Content
        Rect: { anchor: stretch }
        children: [{ name: Cards, Rect: {} }, { name: Town, Rect: {} }, { name: Guild, Rect: {} }]
  - name: Bar
    Rect: { anchor: stretch bottom, size: [0, 100] }
    ToggleGroup: {}
    PageBar:
      PagedRect: Pages
      Pages: [{ Toggle: Bar/Town, Page: Content/Town }, { Toggle: Bar/Guild, Page: Content/Guild }]
    children:
      - { name: Town, Rect: { anchor: left }, Image: {}, Toggle: {} }
      - { name: Guild, Rect: { anchor: center }, Image: {}, Toggle: {} }
  - { name: Panel, DragSwitch: { Pages: Pages } }
)",
                                &m_Screen);
    // Taken from m_Lobby, so it must stay declared after it.
    PagedRect& m_Pages = *m_Lobby.Find("Pages")->Get<PagedRect>();
    bool IsOn(const char* button) const { return m_Lobby.Find("Bar")->Find(button)->Get<Toggle>()->On(); }
    // A negative way drags to the left and leads to the next page. The last second lets the pages
    // settle.
    void Flick(float way)
    {
        Press({450, 800});
        Move({450 + way / 2, 800});
        Move({450 + way, 800});
        Release({450 + way, 800});
        Frames(1);
    }
};

} // namespace

TEST_F(PageBar, ButtonsAndPagesFollowEachOther)
{
    Frame();
    EXPECT_TRUE(IsOn("Town"));
    Tap({450, 50});
    // Pages are counted from 0 and the bar has no button for Cards: its middle button, Guild,
    // leads to page 2.
    EXPECT_TRUE(m_Pages.IsInPage(2));
    EXPECT_FALSE(IsOn("Town"));
    Frames(1);
    Flick(300);
    EXPECT_TRUE(m_Pages.IsInPage(1));
    EXPECT_TRUE(IsOn("Town"));
}

TEST_F(PageBar, PagesAreDraggedOnlyWhileTheirPanelIsThere)
{
    m_Lobby.Find("Panel")->Active(false);
    Flick(-300);
    EXPECT_TRUE(m_Pages.IsInPage(1));
    m_Lobby.Find("Panel")->Active(true);
    Flick(-300);
    EXPECT_TRUE(m_Pages.IsInPage(2));
}
