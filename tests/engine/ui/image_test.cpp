#include "engine/ui/image.h"

#include "engine/ui/group.h"
#include "engine/ui/screen_point.h"
#include "tests/engine/ui/canvas_fixture.h"

#include <array>

namespace {

class ImageTest : public UITest
{
protected:
    // 200 units square, in the middle of the screen. Of its picture's four pixels only the upper left one is opaque.
    Image& MakeImage(const std::string& fields)
    {
        Destroy(m_Canvas.Get());
        m_Canvas = Make("Canvas: {}\nchildren: [{ Rect: { size: 200 }, Image: { " + fields + " } }]");
        const auto picture = std::make_shared<Picture>(2, 2);
        picture->ChangePixels()[3] = 255;
        Image& image = *m_Canvas->Child(0).Get<Image>();
        image.Sprite(picture);
        Frame();
        return image;
    }

    // The letters of the quarters that pass the test: a and b above, c and d below.
    static std::string Quarters(const std::function<bool(Vec2)>& test)
    {
        std::string found;
        for (const auto& [letter, point] :
             {std::pair('a', Vec2(-40, 55)), {'b', {40, 55}}, {'c', {-40, -55}}, {'d', {40, -55}}})
            if (test(point))
                found += letter;
        return found;
    }

    // The texture coordinates that are drawn at the point, if any.
    static std::optional<Vec2> DrawnAt(Image& image, Vec2 point)
    {
        GraphicMesh mesh;
        image.Build(mesh);
        const auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
        for (std::size_t first = 0; first < mesh.Indices.size(); first += 3) {
            const auto corner = [&](std::size_t i) { return mesh.Vertices[mesh.Indices[first + i % 3]]; };
            std::array<float, 3> weights;
            for (std::size_t i = 0; i < 3; ++i)
                weights[i] = cross(Vec2(corner(i + 1).Position) - point, Vec2(corner(i + 2).Position) - point);
            const float sum = weights[0] + weights[1] + weights[2];
            if (sum != 0 && std::ranges::all_of(weights, [sum](float weight) { return weight / sum >= 0; }))
                return (corner(0).UV * weights[0] + corner(1).UV * weights[1] + corner(2).UV * weights[2]) / sum;
        }
        return std::nullopt;
    }

    static bool IsHit(Vec2 point) { return ObjectAt(Vec2(225, 400) + point * Vec2(0.5f, -0.5f)) != nullptr; }

    Ref<SceneObject> m_Canvas;
};

TEST_F(ImageTest, FillsFromItsOriginInEitherDirection)
{
    const std::pair<const char*, const char*> cases[] = {
        {"Fill: Horizontal, Amount: 0.5", "ac"},
        {"Fill: Horizontal, Amount: 0.5, FillReversed: true", "bd"},
        {"Fill: Vertical, Amount: 0.5", "cd"},
        {"Fill: Vertical, Amount: 0.5, FillReversed: true", "ab"},
        {"Fill: Radial, Amount: 0.25", "b"},
        {"Fill: Radial, Amount: 0.75, FillOrigin: 1", "acd"},
        {"Fill: Radial, Amount: 0.25, FillOrigin: 2", "c"},
        {"Fill: Radial, Amount: 0.25, FillReversed: true", "a"},
        {"Fill: Radial, Amount: 0.5, FillReversed: true, FillOrigin: 1", "cd"},
    };
    for (const auto& [fields, drawn] : cases) {
        Image& image = MakeImage(std::string("Type: Filled, ") + fields);
        EXPECT_EQ(Quarters([&](Vec2 point) { return DrawnAt(image, point).has_value(); }), drawn) << fields;
    }
}

TEST_F(ImageTest, IsHitWhereItsOpaquePartIsDrawnHoweverItIsFlipped)
{
    for (const auto& [flips, opaque] : {std::pair("FlipX: false", "a"),
                                        {"FlipX: true", "b"},
                                        {"FlipY: true", "c"},
                                        {"FlipX: true, FlipY: true", "d"}})
    {
        Image& image = MakeImage(std::string("EventAlphaThreshold: 0.5, ") + flips);
        const auto showsOpaquePixel = [&](Vec2 point) {
            const Vec2 uv = DrawnAt(image, point).value();
            return uv.x < 0.5f && uv.y < 0.5f;
        };
        EXPECT_EQ(Quarters(showsOpaquePixel), opaque) << flips;
        EXPECT_EQ(Quarters(IsHit), opaque) << flips;
    }
}

TEST_F(ImageTest, AHiddenGroupTakesNoHitsAndTheNativeSizeIsThePicturesScaled)
{
    Image& image = MakeImage("Scale: 30");
    Group& group = image.Object().Add<Group>();
    for (const bool show : {false, true}) {
        group.Show(show);
        Frame();
        EXPECT_EQ(Quarters(IsHit), show ? "abcd" : "");
    }
    image.Transform().AnchorPreset("stretch");
    image.SetNativeSize();
    Frame();
    EXPECT_EQ(image.Transform().Size(), Vec2(60));
}

} // namespace
