#include "engine/ui/text/label.h"

#include "base/format.h"
#include "engine/ui/text/text_links.h"
#include "tests/engine/ui/canvas_fixture.h"
#include "tests/engine/ui/text_fonts.h"

namespace {

class LabelTest : public UITest
{
protected:
    // In a rectangle of 300 x 100 units.
    Label& MakeLabel(const std::string& fields)
    {
        SceneObject& root =
            Make("{ name: Root, Canvas: {}, children: [{ name: Text, Rect: { size: [300, 100] }, Label: " + fields +
                 " }] }");
        Frame();
        return *root.Child(0).Get<Label>();
    }
    // The bounds of all that the label draws.
    static Rect DrawnBounds(Label& label)
    {
        GraphicMesh mesh;
        label.Build(mesh);
        Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for (const Vertex& vertex : mesh.Vertices) {
            low = glm::min(low, Vec2(vertex.Position));
            high = glm::max(high, Vec2(vertex.Position));
        }
        return {low, high - low};
    }

    TextFonts m_Fonts;
};

TEST_F(LabelTest, OnlyATapOnALinkOpensIt)
{
    Label& label = MakeLabel("{ Text: 'Read <link=https://example.org/?a=1><b>the rules</b></link>', Align: left }");
    std::vector<std::string> opened;
    label.Object().Add<TextLinks>().OnLink.Add(label, [&](std::string target) { opened.push_back(target); });
    for (const Vec2 at : {Vec2(320, 800), Vec2(440, 800), Vec2(440, 845), Vec2(590, 800)})
        Tap(at);
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.org/?a=1"});
}

TEST_F(LabelTest, Aligns)
{
    struct Case
    {
        const char* Align;
        Vec2 Place; // The centre of the drawn text: -1 is the left or lower side, 1 the right or upper one.
    };
    const Case cases[] = {{"top left", {-1, 1}}, {"top", {0, 1}},           {"right", {1, 0}},
                          {"center", {0, 0}},    {"bottom left", {-1, -1}}, {"bottom right", {1, -1}}};
    for (const Case& each : cases) {
        const Vec2 middle = DrawnBounds(MakeLabel(Format("{{ Text: HH, Size: 30, Align: {0} }", each.Align))).Center();
        EXPECT_NEAR(middle.x, each.Place.x * 130, 8) << each.Align;
        EXPECT_NEAR(middle.y, each.Place.y * 32, 8) << each.Align;
    }
    // Multi-line right-to-left text is right-aligned.
    const TextBlock& hebrew = MakeLabel("{ Text: אב אב אב אב אב אב אב אב אב אב אב אב אב, Align: left }").Block();
    ASSERT_GT(hebrew.Lines().size(), 1u);
    for (const TextBlock::Line& line : hebrew.Lines())
        EXPECT_NEAR(line.Start.x + line.Width, 300, 0.1);
}

TEST_F(LabelTest, FitsALongTextIntoItsRectangle)
{
    const char* text = "Text: Deploy two units next to a capture point and hold it until the very end";
    const auto fits = [](const Rect& ink) { return ink.Size.x <= 301 && ink.Size.y <= 101; };
    EXPECT_FALSE(fits(DrawnBounds(MakeLabel(Format("{{ {0}, Size: 50 }", text)))));
    EXPECT_TRUE(fits(DrawnBounds(MakeLabel(Format("{{ {0}, Size: 50, BestFit: true }", text)))));
    EXPECT_TRUE(fits(DrawnBounds(MakeLabel(Format("{{ {0}, Size: 50, Overflow: Clip }", text)))));
    EXPECT_TRUE(fits(DrawnBounds(MakeLabel(Format("{{ {0}, Size: 30, Overflow: Ellipsis }", text)))));
    EXPECT_TRUE(fits(DrawnBounds(MakeLabel(Format("{{ {0}, Size: 30, Overflow: Ellipsis, Wrap: false }", text)))));

    // What fits anyway stays as it is.
    EXPECT_EQ(MakeLabel("{ Text: Fine, Overflow: Ellipsis, BestFit: true }").Block().Lines()[0].End, 4u);
    EXPECT_EQ(MakeLabel("{ Text: Fine, BestFit: true }").Block().Measure().Shrink, 1);
}

TEST_F(LabelTest, PreferredHeightFollowsItsLines)
{
    const Label& label = MakeLabel("{ Text: one two three four }");
    const Vec2 free = label.PreferredSize(0);
    const Vec2 narrow = label.PreferredSize(free.x * 0.6f);
    EXPECT_LE(narrow.x, free.x * 0.6f);
    EXPECT_NEAR(narrow.y, free.y * 2, 0.1);
    EXPECT_EQ(label.PreferredSize(free.x), free); // An exact fit doesn't wrap.
}

TEST_F(LabelTest, ShowsTextsAndNumbersSetByCode)
{
    const Ref<Label> label = MakeLabel("{}");
    SetText(label, "text");
    EXPECT_EQ(label->Text(), "text");
    SetText(label, -7);
    EXPECT_EQ(label->Text(), "-7");
    SetText(label, 0.5);
    EXPECT_EQ(label->Text(), "0.5");
    SetText(Ref<Label>(), "nobody");
}

TEST_F(LabelTest, DrawsEveryGlyphHoweverManySizesThereAre)
{
    Label& label = MakeLabel("{ Text: ABCDEFGHIJKLMNOPQRSTUVWXYZ }");
    for (int size = 20; size < 400; size += 10) {
        label.Size(static_cast<float>(size));
        GraphicMesh mesh;
        label.Build(mesh);
        EXPECT_EQ(mesh.Vertices.size(), 4u * 26) << size;
    }
}

TEST_F(LabelTest, IsDrawnForItsSizeOnTheScreen)
{
    Label& label = MakeLabel("{ Text: H }");
    // Screen pixels per glyph texel.
    const auto stretched = [&] {
        Frame();
        std::vector<DrawItem> items;
        Canvas::Of(label.Object())->Draw(items);
        const Vertex &low = items[0].Mesh->Vertices()[0], &high = items[0].Mesh->Vertices()[2];
        const float own = (high.UV.x - low.UV.x) * static_cast<float>(items[0].Material->Picture->Width());
        return (high.Position.x - low.Position.x) * Canvas::PixelsPerUnit() / own;
    };
    EXPECT_NEAR(stretched(), 1, 0.01);
    for (const float scale : {1.5f, 2.0f}) { // While it grows, it is only stretched.
        label.Object().Scale(Vec3(scale));
        EXPECT_NEAR(stretched(), scale, 0.01);
    }
    EXPECT_NEAR(stretched(), 1, 0.01);
}

TEST_F(LabelTest, SurvivesArbitraryText)
{
    for (const char* text :
         {"", "\xff\xfe\xc0", "\n\n\n", "\t\x01\x7f", "\u202e\u2066\u200d\u0301", "\U0010ffff\uffff"}) {
        Label& label = MakeLabel("{ Overflow: Ellipsis, BestFit: true }");
        label.Text(text);
        Frame();
        label.PreferredSize(1);
    }
}

} // namespace
