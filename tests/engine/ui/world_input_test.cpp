#include "engine/ui/image.h"
#include "engine/ui/physics_raycaster.h"
#include "engine/ui/touches.h"
#include "tests/engine/ui/canvas_fixture.h"

namespace {

// A camera that looks at a ball in the middle of the screen.
class WorldInputTest : public UITest
{
protected:
    WorldInputTest()
    {
        TapTarget& ball = *Make("{ TapTarget: {}, children: [{ layer: 3, SphereCollider: {} }] }").Get<TapTarget>();
        ball.OnTap.Add(ball, [this] { m_Log += "tap;"; });
        ball.OnLongPress.Add(ball, [this] { m_Log += "hold;"; });
    }
    std::string After(Vec2 tap)
    {
        Frame();
        Tap(tap);
        return std::exchange(m_Log, {});
    }

    SceneObject& m_Camera = Make("{ position: [0, 0, -5], Camera: {}, PhysicsRaycaster: {} }");
    std::string m_Log;
    const Vec2 m_Middle{450, 800};
};

} // namespace

TEST_F(WorldInputTest, TapsReachCollidersThatNeitherMaskNorInterfaceHides)
{
    EXPECT_EQ(After(m_Middle), "tap;");
    EXPECT_EQ(After({50, 50}), "");
    m_Camera.Get<PhysicsRaycaster>()->EventMask = 1;
    EXPECT_EQ(After(m_Middle), "");
    m_Camera.Get<PhysicsRaycaster>()->EventMask = 1 << 3;

    SceneObject& screen = Make("{ Canvas: {}, children: [{ Rect: { position: [0, 100], size: 400 }, Image: {} }] }");
    EXPECT_EQ(After(m_Middle), "");

    // Once the image shows what the camera sees, the ball lies in the image's middle.
    m_Camera.Get<Camera>()->Target = std::make_shared<RenderTexture>(64, 64);
    screen.Child(0).Get<Image>()->Sprite(m_Camera.Get<Camera>()->Target);
    EXPECT_EQ(After(m_Middle), "");
    EXPECT_EQ(After(m_Middle + Vec2(0, 100)), "tap;");
}

TEST_F(WorldInputTest, ALongPressReplacesTheTapUnlessTheFingerMoves)
{
    Press(m_Middle);
    Frames(1.5);
    Release(m_Middle);
    EXPECT_EQ(std::exchange(m_Log, {}), "hold;");
    Press(m_Middle);
    Move({50, 50});
    Frames(1);
    Release({50, 50});
    EXPECT_EQ(m_Log, "");
}

TEST_F(WorldInputTest, TwoFingersPinchAndTwist)
{
    const Touches& touches = Touches::Current();
    Press({400, 800}, 1);
    EXPECT_FALSE(touches.GetPinch());
    Press({500, 800}, 2);
    EXPECT_EQ(touches.GetPinch()->Scale, 1);
    Move({400, 600}, 2);
    EXPECT_FLOAT_EQ(touches.GetPinch()->Scale, 2);
    EXPECT_FLOAT_EQ(touches.GetPinch()->Twist, 90);
    EXPECT_TRUE(touches.All()[1].extMoveRange(99));
    EXPECT_FALSE(touches.All()[1].extMoveRange(100)); // By axis: it has moved 50 and 100 pixels.
    Release({400, 800}, 1);
    EXPECT_TRUE(touches.All()[0].Ended);
    Frame();
    ASSERT_EQ(touches.All().size(), 1u);
    EXPECT_FALSE(touches.All()[0].Moved());
}
