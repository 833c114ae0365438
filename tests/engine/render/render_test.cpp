/*
 * Renders small scenes into an offscreen display and checks single pixels of the captured picture.
 * The fixture adds panels, bodies and cameras; Draw runs a world frame and captures it, and At
 * reads from that last capture, so each check needs a Draw after the change it looks at. Lighting,
 * layers, blending, textures, materials, fog and image effects each get a scene whose pixels can
 * be worked out by hand. The tests also remove the display and put up another, under the same
 * world.
 */
#include "engine/graphics/image_effect.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sky.h"
#include "engine/graphics/stage.h"
#include "engine/render/display.h"

#include <gtest/gtest.h>

namespace {

// A rectangle on the screen or in the world, from 0, 0 to its size.
class Panel : public Drawable
{
public:
    Panel() { Look.Shader = Shader::UI; }

    void Draw(std::vector<DrawItem>& items) override
    {
        // Built on the first draw and then kept, so tests that alter the vertices must call Draw
        // once before, and their changes last.
        if (m_Mesh.Indices().empty()) {
            // A unit square that the object's scale stretches to its size. The second texture
            // coordinate runs from 1 at the bottom to 0 at the top, which shows the picture's
            // first row uppermost.
            m_Mesh.ChangeVertices() = {{{0, 0, 0}, {0, 0, -1}, {0, 1}},
                                       {{0, 1, 0}, {0, 0, -1}, {0, 0}},
                                       {{1, 1, 0}, {0, 0, -1}, {1, 0}},
                                       {{1, 0, 0}, {0, 0, -1}, {1, 1}}};
            m_Mesh.ChangeIndices() = {0, 1, 2, 0, 2, 3};
        }
        // The item points to the mesh and the material inside this component, so both have to live
        // until the items are drawn.
        items.push_back({.Mesh = &m_Mesh, .Material = &Look, .ToWorld = Object().ToWorld(), .Clip = Clip});
    }
    std::optional<int> ScreenOrder() const override { return 0; }

    Mesh m_Mesh;
    Material Look;
    std::optional<Rect> Clip;
};
REGISTER_COMPONENT(Panel, "TestPanel");

constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

class RenderTest : public testing::Test
{
protected:
    Panel& AddPanel(Vec2 place, Vec2 size, const Color& tint)
    {
        SceneObject& object = m_World.Create("Panel");
        // Places count in pixels from the lower left corner, while At counts from the upper left.
        object.Position(Vec3(place, 0));
        object.Scale(Vec3(size, 1));
        Panel& panel = object.Add<Panel>();
        panel.Look.Tint = tint;
        return panel;
    }

    MeshRenderer& AddBody(Shape shape, Vec3 place, const Color& tint, Shader shader = Shader::Unlit)
    {
        SceneObject& object = m_World.Create("Body");
        object.Position(place);
        MeshRenderer& body = object.Add<MeshRenderer>();
        body.Shape(shape);
        // The renderer is itself a material, and the qualified name picks the member it inherits
        // from there.
        body.Material::Shader = shader;
        body.Tint = tint;
        return body;
    }

    Camera& AddCamera()
    {
        SceneObject& object = m_World.Create("Camera");
        object.Position({0, 0, -5});
        Camera& camera = object.Add<Camera>();
        // 4 units fill the 120 pixels of height, so one unit is 30 pixels and the origin lies at
        // pixel 40, 60. The places in the tests below follow from this.
        camera.OrthographicHeight = 4;
        return camera;
    }

    void Draw()
    {
        m_World.Frame();
        m_Shown = m_Display->Capture();
    }
    // From the upper left corner.
    Color At(int x, int y) const
    {
        // Four bytes per pixel, row after row from the top.
        const std::uint8_t* pixel = &m_Shown->Pixels()[static_cast<std::size_t>(y * m_Shown->Width() + x) * 4];
        return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
    // Optional so that a test can take the display away and set up another. Declared after the
    // world, it's destroyed before it.
    std::optional<Display> m_Display{std::in_place,
                                     Display::Options{.Title = "", .Size = {80, 120}, .Offscreen = true}};
    std::shared_ptr<Picture> m_Shown;
};

} // namespace

TEST_F(RenderTest, BodiesAreLitFromTheSunsSide)
{
    AddCamera().Background = Blue;
    // A diameter of 2 units is 60 pixels, so the sphere covers the columns from 10 to 70 and the
    // three probes below lie on it.
    AddBody(Shape::Sphere, {0, 0, 0}, {0.8f, 0.8f, 0.8f, 1}, Shader::Lit).Object().Scale(Vec3(2));
    SceneObject& sun = m_World.Create("Sun");
    sun.Euler({0, 60, 0}); // Shines to the right.
    sun.Add<Light>();
    Draw();
    EXPECT_EQ(Screen::Size(), Vec2(80, 120));
    EXPECT_EQ(At(2, 2), Blue);
    EXPECT_GT(At(20, 60).R, At(40, 60).R + 0.03f);
    EXPECT_GT(At(40, 60).R, At(60, 60).R + 0.2f);
    EXPECT_GT(At(60, 60).B, 0.1f); // The ambient light.
}

TEST_F(RenderTest, EdgesAreSmooth)
{
    AddCamera();
    AddBody(Shape::Box, {0, 0, 0}, {1, 1, 1, 1}).Object().Euler({0, 0, 30});
    Draw();
    // Counts pixels that are neither black nor white. The box's four slanted edges are 30 pixels
    // long each, so smoothing leaves plenty of them.
    int between = 0;
    for (int y = 0; y < 120; ++y)
        for (int x = 0; x < 80; ++x)
            between += At(x, y).R > 0.1f && At(x, y).R < 0.9f;
    EXPECT_GT(between, 40);
}

TEST_F(RenderTest, CamerasChooseByLayerAndDrawInTheirOrderAndArea)
{
    Camera& front = AddCamera();
    // This camera is created first but draws last, because of its higher order.
    front.Order = 1;
    front.Mask = 1 << 3;
    front.Area = {0, 0, 0.5f, 1};
    // Keeps what the other camera has drawn, hence the blue at 20, 20 within its area.
    front.Clear = false;
    Camera& back = AddCamera();
    back.Mask = ~(1 << 3);
    back.Background = Blue;
    AddBody(Shape::Box, {0, 0, -1}, Red).Object().Scale({9, 1, 1});
    AddBody(Shape::Box, {0, 0, 1}, Green).Object().Layer(3); // Farther away, but in the camera that draws later.
    Draw();
    // The left half is 40 pixels wide, so this camera's middle is at column 20 and its box covers
    // 5 to 35. Column 40 is beyond it and stays red.
    EXPECT_EQ(At(20, 60), Green);
    EXPECT_EQ(At(40, 60), Red);
    EXPECT_EQ(At(60, 60), Red);
    EXPECT_EQ(At(20, 20), Blue);
}

TEST_F(RenderTest, PanelsBlendInTheOrderOfTheTreeAndAreClipped)
{
    AddPanel({0, 0}, {80, 120}, Red).Look.Blend = Blend::Alpha;
    AddPanel({0, 0}, {80, 60}, Green.WithAlpha(0.5f)).Look.Blend = Blend::Alpha;
    AddPanel({0, 0}, {40, 120}, Blue).Look.Blend = Blend::Additive;
    Panel& clipped = AddPanel({80, 120}, {40, 40}, {1, 1, 1, 1}); // Rotated about its upper right corner.
    clipped.Object().Euler({0, 0, 180});
    // The clip is in the panel's own units and turns with it. The panel covers columns 40 to 80,
    // and after the half turn its clipped left half is the right one on screen, from 60 to 80.
    clipped.Clip = Rect{{0, 0}, {0.5f, 1}};
    Draw();
    // Row 100 is 20 pixels above the bottom, within the lower 60 where half-transparent green lies
    // over red.
    const Color mixed = At(60, 100);
    EXPECT_NEAR(mixed.R, 0.5f, 0.01f);
    EXPECT_NEAR(mixed.G, 0.5f, 0.01f);
    // Additive blue over red gives both in full; row 50 is above the green panel.
    EXPECT_EQ(At(20, 50), (Color{1, 0, 1, 1}));
    EXPECT_EQ(At(70, 10), (Color{1, 1, 1, 1}));
    EXPECT_EQ(At(50, 10), Red);
}

TEST_F(RenderTest, ALongNormalDesaturatesASprite)
{
    const auto picture = std::make_shared<Picture>(1, 1);
    picture->ChangePixels() = {255, 0, 0, 255};
    Panel& panel = AddPanel({0, 0}, {80, 120}, {1, 1, 0.5f, 1}); // The tint stays.
    panel.Look.Picture = picture;
    Draw();
    EXPECT_EQ(At(40, 60), Red);
    // A normal of length 2 instead of 1 asks for gray. Pure red turns into 0.3 in all channels,
    // and the tint comes afterwards, so blue is halved to 0.15.
    for (Vertex& vertex : panel.m_Mesh.ChangeVertices())
        vertex.Normal = {0, 0, -2};
    Draw();
    const Color gray = At(40, 60);
    EXPECT_NEAR(gray.R, 0.3f, 0.01f);
    EXPECT_EQ(gray.G, gray.R);
    EXPECT_NEAR(gray.B, gray.R / 2, 0.01f);
}

TEST_F(RenderTest, TexturesOfCamerasAreShownUprightInTheSameFrame)
{
    const auto texture = std::make_shared<RenderTexture>(32, 32);
    Camera& camera = AddCamera();
    camera.Target = texture;
    camera.Background = {0, 0, 0, 0};
    AddBody(Shape::Box, {-1, 1, 0}, Green);
    // White beneath the texture shows through wherever the camera's transparent background was
    // left.
    AddPanel({0, 0}, {80, 80}, {1, 1, 1, 1}).Look.Blend = Blend::Opaque;
    Panel& panel = AddPanel({0, 0}, {80, 80}, {1, 1, 1, 1});
    panel.Look.Blend = Blend::Alpha;
    panel.Look.Picture = texture;
    Draw();
    // The square target shows 4 units on 80 pixels, so the box at -1, 1 is centred on column 20
    // and row 60. Upside down, it would be at row 100, which is checked to be white.
    EXPECT_EQ(At(20, 60), Green); // Upper left.
    for (const Vec2 clear : {Vec2(60, 60), Vec2(20, 100), Vec2(60, 100)})
        EXPECT_EQ(At(static_cast<int>(clear.x), static_cast<int>(clear.y)), (Color{1, 1, 1, 1}));
}

TEST_F(RenderTest, ChangesOfPicturesAndMeshesShowAndOutliveTheDisplay)
{
    const auto picture = std::make_shared<Picture>(1, 2);
    const auto paint = [&](std::initializer_list<std::uint8_t> pixels) { picture->ChangePixels() = pixels; };
    paint({255, 0, 0, 255, 0, 0, 255, 255});
    Panel& panel = AddPanel({0, 0}, {80, 120}, {1, 1, 1, 1});
    panel.Look.Picture = picture;
    Draw();
    EXPECT_EQ(At(40, 5), Red); // The first row is the upper one.
    EXPECT_EQ(At(40, 115), Blue);

    paint({0, 255, 0, 255, 0, 255, 0, 255});
    // Halves the width to 40 pixels, so column 70 falls back to black.
    for (Vertex& vertex : panel.m_Mesh.ChangeVertices())
        vertex.Position.x /= 2;
    Draw();
    EXPECT_EQ(At(10, 60), Green);
    EXPECT_EQ(At(70, 60), (Color{0, 0, 0, 1}));

    // With no display a frame still has to run. The next display must then show the changed
    // picture and mesh, though neither has changed since.
    m_Display.reset();
    EXPECT_FALSE(Screen::CanMultisample());
    m_World.Frame();
    m_Display.emplace(Display::Options{.Title = "", .Size = {60, 60}, .Offscreen = true});
    Draw();
    EXPECT_EQ(At(10, 30), Green);
}

TEST_F(RenderTest, TransparentItemsAreSortedBackToFrontWithinTheirOrder)
{
    AddCamera();
    AddBody(Shape::Quad, {0, 0, 0}, Red).Blend = Blend::Alpha;
    // Added second but farther away, so it has to be drawn first. Both colours are opaque, so the
    // pixel shows just the item drawn last.
    MeshRenderer& far = AddBody(Shape::Quad, {0, 0, 2}, Green);
    far.Blend = Blend::Alpha;
    Draw();
    EXPECT_EQ(At(40, 60), Red);
    // The order goes before the distance: the farther quad is now drawn last and covers the nearer
    // one.
    far.Order = 1;
    Draw();
    EXPECT_EQ(At(40, 60), Green);
}

TEST_F(RenderTest, MaterialsAreSwappedFlashAndDissolve)
{
    AddCamera().Background = Blue;
    MeshRenderer& body = AddBody(Shape::Quad, {0, 0, 0}, Green);
    body.Override = SharedMaterial::Decode("{ Shader: Unlit, Tint: '#ff0000' }", "red");
    Draw();
    EXPECT_EQ(At(40, 60), Red);

    // Without the override, the body's own green material is back, and the flash is tested on
    // that.
    body.Override = nullptr;
    body.Set("_ChangeColor", Red);
    body.Set("_Hit", 1);
    Draw();
    EXPECT_GT(At(40, 60).R, At(40, 60).G);

    // The 400 probes form a square of 20 by 20 pixels inside the quad, and each one that shows the
    // blue background is a hole. Half dissolved, between 100 and 300 are open; at 1, all of them
    // are.
    for (const auto& [amount, minimum, maximum] : {std::tuple(0.5f, 100, 300), std::tuple(1.0f, 400, 400)}) {
        SetOnRenderers(body.Object(), "_DissloveAmount", amount);
        Draw();
        int holes = 0;
        for (int i = 0; i < 400; ++i)
            holes += At(30 + i % 20, 50 + i / 20) == Blue;
        EXPECT_GE(holes, minimum);
        EXPECT_LE(holes, maximum);
    }
}

TEST_F(RenderTest, FogGrowsWithDistanceAndSparesTheSky)
{
    Camera& camera = AddCamera();
    Fog& fog = camera.Object().Add<Fog>();
    fog.Color = Green;
    fog.Start = 5;
    fog.End = 15;
    // From the camera at z = -5 this quad is 5 away, where the fog just starts. The other is 10
    // away, (10 - 5) / (15 - 5) = 0.5 of the way into it.
    AddBody(Shape::Quad, {-0.6f, 0, 0}, Red);
    AddBody(Shape::Quad, {0.6f, 0, 5}, Red);
    Sky& sky = m_World.Create("Sky").Add<Sky>();
    sky.Zenith = sky.Horizon = Blue;
    Draw();
    // 0.6 units are 18 pixels, so the quads are centred on columns 22 and 58.
    EXPECT_EQ(At(22, 60), Red);
    EXPECT_NEAR(At(58, 60).G, 0.5f, 0.01f);
    EXPECT_EQ(At(40, 5), Blue);
}

namespace {

// Hands the camera whatever passes a test has put into List.
struct ChosenEffect final : ImageEffect
{
    std::vector<ImagePass> Passes() const override { return List; }
    std::vector<ImagePass> List;
};

} // namespace

TEST_F(RenderTest, EarlierFramesFollowTheCamera)
{
    Camera& camera = AddCamera();
    // 0 switches to perspective.
    camera.OrthographicHeight = 0;
    camera.Object().Add<ChosenEffect>().List = {{ImagePass::Kind::Temporal, {1, 0, 0, 0}}};
    constexpr float Pixel = 0.038859f;                       // Seen from a distance of 5 m.
    // The middle of the screen is at 40, and 15.5 pixels further is 55.5, the centre of pixel 55,
    // which therefore mixes red and blue.
    AddBody(Shape::Quad, {15.5f * Pixel - 0.5f, 0, 0}, Red); // They meet within the pixel 55.
    AddBody(Shape::Quad, {15.5f * Pixel + 0.5f, 0, 0}, Blue);
    Draw();
    const float edge = At(55, 60).R;
    EXPECT_NEAR(edge, 0.5f, 0.3f);
    // Eight whole pixels to the right, so the edge appears at 55 - 8 = 47 with the same mixture.
    // Were the earlier frame not shifted along, its colour there would be plain red.
    camera.Object().Position({8 * Pixel, 0, -5});
    Draw();
    EXPECT_NEAR(At(47, 60).R, edge, 0.02f);
}

TEST_F(RenderTest, ImageEffectsSpreadTheCamerasPictureAndLeaveTheInterfaceSharp)
{
    ChosenEffect& effect = AddCamera().Object().Add<ChosenEffect>();
    AddBody(Shape::Quad, {-0.002f, 1, 0}, Red); // Its edge lies between the pixels 54 and 55.
    AddPanel({0, 0}, {10, 10}, Green);
    using Kind = ImagePass::Kind;
    // The flag tells whether red must reach the pixel beside the edge. The two Bloom passes differ
    // in their third number alone: with 0.1 the red spreads, with 0.5 it doesn't.
    const std::pair<ImagePass, bool> cases[] = {
        {{Kind::Bloom, {2, 0, 0.1f, 1}}, true},    {{Kind::Bloom, {2, 0, 0.5f, 1}}, false},
        {{Kind::Blur, {2, 0, 0, 0}}, true},        {{Kind::RadialBlur, {0.5f, 0.25f, 0.3f, 6}}, true},
        {{Kind::EdgeBlur, {2, 0, 0, 0}}, true},    {{Kind::Fxaa}, false},
        {{Kind::Temporal, {0.5f, 0, 0, 0}}, false}};
    for (const auto& [pass, spreads] : cases) {
        SCOPED_TRACE(static_cast<int>(pass.What));
        effect.List = {pass};
        // Drawn twice, so that a pass that uses earlier frames has one made under the same
        // settings.
        Draw();
        Draw();
        EXPECT_EQ(At(55, 30).R > 0.03f, spreads);
        EXPECT_EQ(At(40, 30), Red);
        EXPECT_EQ(At(40, 90).R, 0);
        // The last column of the 10 pixel wide panel is still pure green: passes on the camera's
        // picture don't touch the interface.
        EXPECT_EQ(At(9, 115), Green);
    }
}

// A graphics card isn't spared, and passes as well.
TEST_F(RenderTest, SparingSoftwareKeepsTheInterfaceSharpAndTheWorldMoving)
{
    m_Display.reset();
    m_Display.emplace(Display::Options{.Title = "", .Size = {1600, 90}, .Offscreen = true, .Hurries = true});
    AddCamera();
    MeshRenderer& body = AddBody(Shape::Box, {0, 0, 0}, Red);
    // With 90 pixels for 4 units, one unit is 22.5 pixels. The body fills the whole width and the
    // rows from about 22 to 67, so row 45 is on it and row 10 isn't.
    body.Object().Scale({200, 2, 1});
    AddPanel({101, 40}, {1, 10}, Blue);
    Draw();
    // The panel is a single column wide, so drawing the interface at a lower resolution would blur
    // it into its neighbours.
    EXPECT_EQ(At(100, 45), Red);
    EXPECT_EQ(At(101, 45), Blue);
    EXPECT_EQ(At(102, 45), Red);
    EXPECT_EQ(At(800, 10), (Color{0, 0, 0, 1}));

    m_World.Get<Stage>().IsDimmed = true;
    // The body starts out red, so each tint is a real change.
    for (const Color& tint : {Green, Red}) {
        body.Tint = tint;
        int frames = 0;
        // While the stage is dimmed, a change may show up to 4 frames late. The limit of 10 ends
        // the loop if it never shows.
        do
            Draw();
        while (++frames < 10 && At(800, 45) != tint);
        EXPECT_LE(frames, 4);
    }
    m_World.Get<Stage>().IsDimmed = false;
    body.Tint = Green;
    // No longer dimmed, the world must be up to date after a single frame.
    Draw();
    EXPECT_EQ(At(800, 45), Green);
}
