/*
 * Checks paging by drag, by call and by scrollbar: which page a movement ends on, and when pages
 * are told that they come or go. The fixture builds the pages A, B and C, numbered from 0, and
 * starts on B. Drag sends the pointer events, its duration setting the speed, and Frames(0.5) lets
 * the movement settle before a test looks. The pointer moves in pixels on a screen of 900 by 1600,
 * which world rectangles measure as 450 by 800.
 */
#include "tests/engine/ui/canvas_fixture.h"
#include "ui/paged_rect.h"
#include "ui/rect_transform_extensions.h"

namespace {

// Records when its page is shown and hidden.
class PageRecorder final : public Component, public IPagedHandler
{
public:
    void OnPageEnter() override { s_Lines += "+" + Object().Name(); }
    void OnPageLeave() override { s_Lines += "-" + Object().Name(); }
    static inline std::string s_Lines;
};
REGISTER_COMPONENT(PageRecorder, "PageRecorder");

class PagedRectTest : public UITest
{
protected:
    // The members below are initialized before this body runs, so the frame already lays out the
    // finished tree.
    PagedRectTest() { Frame(); }

    // What fills the view; empty while nothing does.
    std::string Seen() const
    {
        // The comparison is exact: a page that is still moving, or stops slightly off, does not
        // count.
        for (const char* name : {"A", "B", "C"})
            if (const auto* page = RectTransform::Of(*m_Object.Find(std::string("Content/") + name));
                RectTransformExtensions::GetWorldRect(page) == Rect{{0, 0}, {450, 800}})
                return name;
        return "";
    }
    void Drag(Vec2 from, Vec2 to, double seconds)
    {
        Press(from);
        // A first tenth of the way starts the drag. The rest follows after the given time, and the
        // release comes in the same frame as the last move, so the drag does not slow down before
        // it.
        Move(from + (to - from) * 0.1f);
        Frame(seconds);
        Move(to);
        Release(to);
    }

    SceneObject& m_Object = *Make(R"(
Canvas: {}
children:
  - name: Pages
    Rect: { anchor: stretch }
    Image: {}
    PagedRect: { Content: Content, Page: 1 }
    children:
      - name: Content
        Rect: {}
        children:
          - { name: A, Rect: {}, PageRecorder: {} }
          - name: B
            Rect: {}
            PageRecorder: {}
            children:
              - name: List
                Rect: { anchor: stretch, margin: [0, 800, 0, 0] }
                Image: {}
                ScrollView: { Content: Long }
                children: [{ name: Long, Rect: { anchor: stretch top, size: [0, 3000] } }]
          - { name: C, Rect: {}, PageRecorder: {} }
)")
                                 .Find("Pages");
    // Declared after m_Object because it is initialized from it.
    PagedRect& m_Pages = *m_Object.Get<PagedRect>();
};

} // namespace

TEST_F(PagedRectTest, AFlickLeadsToTheNextPage)
{
    EXPECT_EQ(Seen(), "B");
    // The lines are static, so they outlive a test and may hold earlier entries.
    PageRecorder::s_Lines.clear();
    // 150 of 900 pixels is far less than half a page, so it is the speed that turns it. The
    // handlers run at the release, before the movement is over.
    Drag({600, 1200}, {450, 1210}, 0.05);
    EXPECT_EQ(PageRecorder::s_Lines, "-B+C");
    EXPECT_TRUE(m_Pages.isMoving());
    Frames(0.5);
    EXPECT_FALSE(m_Pages.isMoving());
    EXPECT_EQ(Seen(), "C");
    EXPECT_TRUE(m_Pages.IsInPage(2));
    EXPECT_FALSE(m_Pages.IsInPage(3));

    Drag({600, 1200}, {450, 1210}, 0.05); // There is no further one.
    Frames(0.5);
    EXPECT_EQ(Seen(), "C");
    EXPECT_EQ(PageRecorder::s_Lines, "-B+C");
}

TEST_F(PagedRectTest, ASlowDragLeadsToTheNearestPage)
{
    // Without speed the distance decides: 300 of 900 pixels falls back to B, while the 550 below
    // are over half and reach A.
    Drag({200, 1200}, {500, 1200}, 0.5);
    Frames(0.5);
    EXPECT_EQ(Seen(), "B");
    Drag({200, 1200}, {750, 1200}, 0.5);
    Frames(0.5);
    EXPECT_EQ(Seen(), "A");
}

TEST_F(PagedRectTest, ADragInAListOnAPageTurnsThePageOnlyWhenItGoesSideways)
{
    const SceneObject& list = *m_Object.Find("Content/B/List/Long");
    const float place = list.Position().y;
    // Starts in the lower half, where the list lies, and goes 300 pixels up but 10 sideways, so
    // the list takes the drag. The next one goes 300 sideways and reaches the pages through the
    // list.
    Drag({450, 300}, {460, 600}, 0.05);
    EXPECT_NE(list.Position().y, place);
    EXPECT_TRUE(m_Pages.IsInPage(1));
    Drag({450, 300}, {150, 310}, 0.05);
    EXPECT_TRUE(m_Pages.IsInPage(2));
}

TEST_F(PagedRectTest, SwitchedOffInADragItSettles)
{
    Press({600, 1200});
    Move({300, 1200});
    Move({200, 1200});
    // The pages are 400 pixels off, less than half a page, so they return to B without a release.
    // Drags are ignored from here on, but Show still works.
    m_Pages.interactible(false);
    Frames(0.5);
    EXPECT_EQ(Seen(), "B");
    Release({200, 1200});
    Drag({600, 1200}, {450, 1200}, 0.05);
    EXPECT_TRUE(m_Pages.IsInPage(1));

    m_Pages.Show(0);
    Frames(0.5);
    EXPECT_EQ(Seen(), "A");
}

TEST_F(PagedRectTest, WithoutPagesADragDoesNothing)
{
    SceneObject& empty = Make("Canvas: {}\nchildren: [{ name: Pages, Rect: { anchor: stretch }, Image: {}, "
                              "PagedRect: { Content: Content }, children: [{ name: Content, Rect: {} }] }]");
    // Puts this canvas above the fixture's, so that the drags reach the empty pages.
    empty.Get<Canvas>()->Order = 1;
    Frame();
    Drag({600, 1200}, {450, 1200}, 0.05);
    Drag({600, 1200}, {450, 1200}, 0.5);
    EXPECT_FALSE(empty.Find("Pages")->Get<PagedRect>()->currentPage());
}

TEST_F(PagedRectTest, AGridMovesBothWaysAndAScrollbarFollowsAndLeadsIt)
{
    // Otherwise the fixture's pages could take the drags.
    m_Object.Active(false);
    SceneObject& root = Make(R"(
Canvas: {}
children:
  - name: Grid
    Rect: { anchor: stretch }
    Image: {}
    PagedRect: { Content: Content, Columns: 2 }
    children:
      - { name: Content, Rect: {}, children: [{ Rect: {} }, { Rect: {} }, { Rect: {} }, { Rect: {} }] }
  - Rect: { anchor: stretch bottom, size: [0, 40] }
    Image: {}
    Scrollbar: { Target: Grid, Handle: Handle, Vertical: false }
    children: [{ name: Handle, Rect: {} }]
)");
    const PagedRect& grid = *root.Child(0).Get<PagedRect>();
    Frame();
    Drag({800, 200}, {100, 1400}, 0.05);
    Frames(0.5);
    EXPECT_TRUE(grid.IsInPage(0));
    // The quick diagonal drag left the grid on page 0. This slow one covers 700 of 900 and 1200 of
    // 1600 pixels, over half both ways, so it ends one column and one row on: 1 * 2 + 1 = 3.
    Drag({800, 200}, {100, 1400}, 0.5);
    Frames(0.5);
    EXPECT_TRUE(grid.IsInPage(3));
    EXPECT_EQ(RectTransformExtensions::GetWorldRect(RectTransform::Of(root.Child(1).Child(0))),
              (Rect{{225, 0}, {225, 20}}));

    // The handle fills half the bar, one of two columns. Dragged left it changes the column and
    // keeps the row, which leads from page 3 to 2.
    Drag({700, 20}, {300, 20}, 0.5);
    Frames(0.5);
    EXPECT_TRUE(grid.IsInPage(2));
    EXPECT_EQ(grid.Position(), Vec2(0, 0));
}
