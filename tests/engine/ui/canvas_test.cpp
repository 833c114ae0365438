#include "engine/graphics/stage.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "tests/engine/ui/canvas_fixture.h"

namespace {

// What a canvas shows, as one letter for each triangle pair's colour, in draw order.
std::string Shown(Canvas& canvas)
{
    std::vector<DrawItem> items;
    canvas.Draw(items);
    std::string shown;
    for (const DrawItem& item : items) {
        for (std::uint32_t i = item.FirstIndex; i < item.FirstIndex + item.IndexCount; i += 6) {
            const std::vector<std::uint32_t>& indices = item.Mesh->Indices();
            const Vertex& vertex = item.Mesh->Vertices()[indices[i]];
            if (indices[i] != indices[i + 1]) // Otherwise it is a degenerate padding triangle.
                shown += static_cast<char>('a' + (vertex.Color & 255));
        }
        shown += '|';
    }
    return shown;
}

} // namespace

TEST_F(UITest, OnlyDirtyPartsAreRebuilt)
{
    SceneObject& object = Make("Canvas: {}");
    Canvas& canvas = *object.Get<Canvas>();
    std::vector<Letters*> all;
    for (int row = 0; row < 40; ++row) {
        SceneObject& line = Make("Row: { Width: Fixed }\nRect: { anchor: stretch top }", &object);
        for (int i = 0; i < 50; ++i)
            all.push_back(Make("Letters: { Count: 3 }", &line).Get<Letters>());
    }
    Letters::s_Builds = 0;
    Frame();
    EXPECT_EQ(Letters::s_Builds, 2000);

    std::vector<DrawItem> items;
    canvas.Draw(items);
    ASSERT_EQ(items.size(), 1u); // One texture, one mesh, one draw call.
    const Mesh& mesh = *items[0].Mesh;
    const std::uint32_t revision = mesh.Revision();
    Frame();
    EXPECT_EQ(Letters::s_Builds, 2000);
    EXPECT_EQ(mesh.Revision(), revision);

    const std::vector<Vertex> before = mesh.Vertices();
    for (int i = 0; i < 20; ++i)
        all[i * 100]->Tint({0, 0, 0, 1});
    Frame();
    EXPECT_EQ(Letters::s_Builds, 2020);
    int changed = 0;
    for (std::size_t i = 0; i < before.size(); ++i)
        changed += before[i].Color != mesh.Vertices()[i].Color;
    EXPECT_EQ(changed, 20 * 3 * 4);

    // A text that grows moves nothing but itself, once it has spare capacity.
    all[7]->Count(4);
    Frame();
    Letters::s_Builds = 0;
    const auto size = mesh.Vertices().size();
    all[7]->Count(5);
    Frame();
    EXPECT_EQ(Letters::s_Builds, 1);
    EXPECT_EQ(mesh.Vertices().size(), size);
}

TEST_F(UITest, ADialThatGrowsLeavesTheNextImageWhole)
{
    SceneObject& object = Make(R"(
Canvas: {}
children:
  - { name: Dial, Image: { Type: Filled, Fill: Radial, Amount: 0.1 } }
  - Image: {}
)");
    Frame();
    object.Find("Dial")->Get<Image>()->Amount(1);
    Frame();
    std::vector<DrawItem> items;
    object.Get<Canvas>()->Draw(items);
    ASSERT_EQ(items.size(), 1u);
    EXPECT_EQ(items[0].IndexCount % 3, 0u);
}

// The red part of the tint names each image: 0 is a, 1 is b.
TEST_F(UITest, ShowsTheTreeInItsOrder)
{
    SceneObject& object = Make(R"(
Canvas: {}
children:
  - { name: A, Image: { Tint: "#000000" } }
  - name: B
    Image: { Tint: "#010000" }
    children: [{ name: C, Image: { Tint: "#020000" } }]
  - { name: D, Image: { Tint: "#030000" } }
)");
    Canvas& canvas = *object.Get<Canvas>();
    SceneObject &a = *object.Find("A"), &b = *object.Find("B"), &c = *object.Find("B/C"), &d = *object.Find("D");
    const auto shown = [&] {
        Frame();
        return Shown(canvas);
    };
    EXPECT_EQ(shown(), "abcd|");
    b.Active(false);
    EXPECT_EQ(shown(), "ad|");
    b.Active(true);
    EXPECT_EQ(shown(), "abcd|");
    a.SiblingIndex(2);
    EXPECT_EQ(shown(), "bcda|");
    c.Parent(&d);
    EXPECT_EQ(shown(), "bdca|");
    d.Active(false);
    d.SiblingIndex(0); // While it is hidden.
    d.Active(true);
    EXPECT_EQ(shown(), "dcba|");
    b.Get<Image>()->Enabled(false);
    EXPECT_EQ(shown(), "dca|");
    Destroy(&d);
    EXPECT_EQ(shown(), "a|");

    SceneObject& other = Make("Canvas: {}");
    a.Parent(&other);
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(Shown(*other.Get<Canvas>()), "a|");
}

TEST_F(UITest, CanvasesMayMoveInTheTree)
{
    SceneObject& panel = Make("Canvas: {}\nRect: { anchor: stretch }\nchildren: [{ Image: { Tint: \"#010000\" } }]");
    SceneObject& window = Make("Canvas: {}");
    const auto middle = [&] {
        Frame();
        return panel.Child(0).WorldPosition();
    };
    const std::vector<Drawable*>& drawn = m_World.Get<Stage>().Drawables();
    EXPECT_EQ(middle(), Vec3(225, 400, 0));
    panel.SiblingIndex(1);
    Screen::Size({900, 1600});
    EXPECT_EQ(middle(), Vec3(450, 800, 0));

    // Inside another canvas it is a part of that one, until it leaves it again.
    panel.Parent(&window);
    EXPECT_EQ(middle(), Vec3(450, 800, 0));
    EXPECT_EQ(panel.Scale(), Vec3(1));
    EXPECT_EQ(drawn.size(), 1u);
    EXPECT_EQ(Shown(*window.Get<Canvas>()), "b|");
    panel.Parent(nullptr);
    EXPECT_EQ(middle(), Vec3(450, 800, 0));
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_EQ(Shown(*panel.Get<Canvas>()), "b|");
    EXPECT_EQ(Shown(*window.Get<Canvas>()), "");
}

TEST_F(UITest, ASetPositionStays)
{
    SceneObject& object = Make("Canvas: {}\nchildren: [{ name: Card, Rect: { anchor: top left }, Image: {} }]");
    SceneObject& card = *object.Find("Card");
    Frame();
    card.WorldPosition({225, 400, 0}); // The middle of the screen, in pixels.
    Screen::Size({900, 1600});
    Frame();
    EXPECT_EQ(RectTransform::Of(card)->AnchoredPosition(), Vec2(450, -800));
    EXPECT_EQ(card.WorldPosition(), Vec3(450, 800, 0));

    // So does an object reparented elsewhere in the tree.
    SceneObject& overlay = Make("Canvas: {}\nchildren: [{ name: Top, Rect: { anchor: top right, size: [300, 200] } }]");
    Frame();
    card.Parent(overlay.Find("Top"), true);
    Frame();
    EXPECT_EQ(card.WorldPosition(), Vec3(450, 800, 0));
}

TEST_F(UITest, AnUnknownAnchorIsAnErrorWithFileAndLine)
{
    try {
        Make("name: A\nRect: { anchor: topp }");
        FAIL();
    } catch (const DataError& error) {
        EXPECT_STREQ(error.what(), "templates/test.yaml:2: 'topp' names no anchor");
    }
}

TEST_F(UITest, CanvasesFitTheScreen)
{
    SceneObject& object = Make("Canvas: {}\nchildren: [{ name: Inside, SafeArea: {} }]");
    const std::pair<Vec2, Vec2> cases[] = {
        {{450, 800}, {900, 1600}}, {{450, 1000}, {900, 2000}}, {{1600, 800}, {3200, 1600}}};
    for (const auto& [pixels, units] : cases) {
        Screen::Size(pixels);
        Frame();
        EXPECT_EQ(RectTransform::Of(object)->Size(), units);
    }
    Screen::Size({450, 800});
    Screen::SafeArea({{0, 50}, {450, 730}});
    Frame();
    EXPECT_EQ(RectTransform::Of(*object.Find("Inside"))->Size(), Vec2(900, 1460));
    EXPECT_EQ(object.Find("Inside")->Position().y, (20 - 50) / 2 * 2);
    Screen::SafeArea({});
}
