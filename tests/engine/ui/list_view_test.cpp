#include "engine/ui/controls/list_view.h"

#include "tests/engine/ui/canvas_fixture.h"

namespace {

// Ten rows, or ten notes that seem to fit into the view until they are measured.
struct FillsListOnEnable final : Component
{
    int Kind = 0;

    void OnEnable() override
    {
        const auto bind = [](SceneObject& cell, int) {
            if (Letters* letters = cell.Get<Letters>())
                letters->Count(120);
        };
        Object().Get<ListView>()->Fill(10, bind, [this](int) { return Kind; });
    }
};
REGISTER_COMPONENT(FillsListOnEnable, "FillsListOnEnable");

// A view of 400 x 400 units in the middle of the screen. Rows are 100 high, tiles 120 x 50, and a note is as high as
// its letters need: 20 for every 40.
class ListViewTest : public UITest
{
protected:
    enum Kind
    {
        RowKind,
        TileKind,
        NoteKind
    };

    void Fill(int count, ListView::KindOf kindOf = nullptr)
    {
        const auto bind = [](SceneObject& cell, int index) {
            if (Letters* letters = cell.Get<Letters>())
                letters->Count(index % 2 ? 40 : 120);
        };
        m_List.Fill(count, bind, std::move(kindOf));
        Frame();
    }
    // An item's cell offset from the view's top left corner, y down.
    Vec2 Corner(int index) const
    {
        const SceneObject* cell = m_List.CellOf(index);
        if (!cell)
            return Vec2(-1000);
        const Rect area = RectTransform::Of(*cell)->Area();
        const Vec2 at = Vec2(cell->Position() + cell->Parent()->Position()) + Vec2(area.Min.x, area.Max().y);
        return glm::round(Vec2(at.x + 200, 200 - at.y));
    }

    SceneObject& m_Root = Make(R"(
Canvas: {}
children:
  - name: List
    Rect: { size: [400, 400] }
    Image: { Hits: true }
    ScrollView: { Content: Items }
    ListView: { Cells: [Row, Tile, Note] }
    children:
      - name: Items
        Rect: {}
        children:
          - { name: Row, Rect: { anchor: stretch top, size: [0, 100] } }
          - { name: Tile, Rect: { size: [120, 50] } }
          - { name: Note, Rect: { anchor: stretch top, size: [0, 100] }, Letters: {}, FitToContent: {} }
)");
    ListView& m_List = *m_Root.Child(0).Get<ListView>();
};

TEST_F(ListViewTest, ReusesAFewCellsForManyItems)
{
    Fill(10'000);
    for (const int index : {3, 5000, 17}) {
        m_List.ScrollTo(index);
        Frame();
        EXPECT_EQ(Corner(index), Vec2(0, 0));
        EXPECT_EQ(Corner(index + 3), Vec2(0, 300));
        EXPECT_FALSE(m_List.CellOf(index - 1));
    }
    m_List.ScrollTo(9'999); // It can't come to the top.
    Frame();
    EXPECT_EQ(Corner(9'999), Vec2(0, 300));
    EXPECT_LE(m_Root.Find("List/Items")->ChildCount(), 3u + 5u);

    Fill(6);
    EXPECT_EQ(Corner(5), Vec2(0, 300));
}

TEST_F(ListViewTest, TilesShareLinesAndRowsDoNot)
{
    Fill(6, [](int index) { return index == 0 || index == 5 ? RowKind : TileKind; });
    EXPECT_EQ(Corner(1), Vec2(20, 100));
    EXPECT_EQ(Corner(3), Vec2(260, 100));
    EXPECT_EQ(Corner(4), Vec2(20, 150));
    EXPECT_EQ(Corner(5), Vec2(0, 200));
}

TEST_F(ListViewTest, MeasuredCellsStayUnderTheFinger)
{
    Fill(200, [](int) { return NoteKind; });
    EXPECT_EQ(Corner(1), Vec2(0, 60));
    EXPECT_EQ(Corner(9), Vec2(0, 380));

    m_List.ScrollTo(100);
    Frame();
    Press({450, 950});
    Move({450, 900});
    const float held = Corner(100).y;
    for (int step = 1; step <= 10; ++step) // Brings in cells above that are shorter than expected.
        Move({450, 900 - 20.0f * step});
    EXPECT_EQ(Corner(100).y, held + 200);
    EXPECT_EQ(Corner(98).y, held + 120);
}

TEST_F(ListViewTest, InsertingAndRemovingAboveTheViewMovesNothing)
{
    Fill(50);
    m_List.ScrollTo(20, 0.5f);
    m_List.Insert(0, 3);
    Frame();
    EXPECT_EQ(Corner(23), Vec2(0, 150));
    m_List.Remove(5, 10);
    Frame();
    EXPECT_EQ(Corner(13), Vec2(0, 150));
}

TEST_F(ListViewTest, AcceptsItemsAndAScrollPositionWhileHidden)
{
    m_Root.Active(false);
    Fill(50);
    m_List.ScrollTo(30);
    m_Root.Active(true);
    Frames(0.1);
    EXPECT_EQ(Corner(30), Vec2(0, 0));

    m_Root.Active(false);
    Fill(0);
    m_List.ScrollTo(0);
    m_List.Insert(0, 50);
    m_Root.Active(true);
    Frames(0.1);
    EXPECT_EQ(Corner(0), Vec2(0, 0));
}

TEST_F(ListViewTest, FilledWhileItFirstBecomesActiveItBeginsAtTheTop)
{
    for (const int kind : {RowKind, NoteKind}) {
        SceneObject& page = Make(R"(
active: false
Rect: { size: [400, 250] }
ScrollView: { Content: Items, Horizontal: false }
ListView: { Cells: [Row, Row, Note] }
FillsListOnEnable: {}
children:
  - name: Items
    Rect: { anchor: stretch top, size: 0 }
    children:
      - { name: Row, Rect: { anchor: stretch top, size: [0, 100] } }
      - { name: Note, Rect: { anchor: stretch top, size: [0, 10] }, Letters: {}, FitToContent: {} }
)",
                                 &m_Root);
        Frame();
        page.Get<FillsListOnEnable>()->Kind = kind;
        page.Active(true);
        Frames(0.5);
        EXPECT_EQ(RectTransform::Of(page.Child(0))->AnchoredPosition().y, 0) << kind;
    }
}

} // namespace
