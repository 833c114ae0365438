/*
 * Checks that scene views sharing one stage each show their own models, although there are more
 * views than layers to keep them apart. Twelve views are made; those without a layer stay dark
 * until others are switched off.
 */
#include "engine/graphics/stage.h"
#include "tests/engine/ui/canvas_fixture.h"
#include "ui/scene_view.h"

namespace {

const char* const View = R"(
Rect: { size: 200 }
Image: {}
SceneView: {}
children: [{ name: Scene, children: [{ name: Camera, Camera: {} }, { name: Body, Mesh: {} }] }]
)";

} // namespace

TEST_F(UITest, EachViewShowsItsOwnModels)
{
    SceneObject& canvas = Make("Canvas: {}");
    std::vector<SceneObject*> views;
    for (int i = 0; i < 12; ++i)
        views.push_back(&Make(View, &canvas));
    // Counts the bodies of active views that this view's camera sees. More than 1 means that
    // another view's model shows through; a camera without a target counts as 0.
    const auto bodiesSeen = [&](const SceneObject& view) {
        const Camera& camera = *view.Find("Scene/Camera")->Get<Camera>();
        int seen = 0;
        for (const SceneObject* other : views)
            seen += other->Active() && Stage::Sees(camera, *other->Find("Scene/Body")->Get<Component>());
        return camera.Target ? seen : 0;
    };
    Frames(0.1);
    EXPECT_EQ(bodiesSeen(*views[0]), 1);
    EXPECT_EQ(bodiesSeen(*views[9]), 1);
    EXPECT_FALSE(m_World.Get<Stage>().MainCamera()); // Those without a layer don't draw on the screen either.
    EXPECT_EQ(bodiesSeen(*views[11]), 0);
    EXPECT_FALSE(views[11]->Get<Image>()->Enabled());

    // One that goes makes room for one that waits.
    views[3]->Active(false);
    // Checked before the next frame: a camera that gives up its view must not draw on the screen
    // even for a moment.
    EXPECT_FALSE(m_World.Get<Stage>().MainCamera());
    views[4]->Active(false);
    Frames(0.1);
    EXPECT_EQ(bodiesSeen(*views[11]), 1);
    EXPECT_EQ(bodiesSeen(*views[0]), 1);
}
