#include "kit/animation_tasks.h"

#include "engine/core/world.h"
#include "tests/engine/core/memory_content.h"

#include <gtest/gtest.h>

namespace {

class WLAnimatorTest : public testing::Test
{
protected:
    void Start(Routine routine)
    {
        m_Task = std::make_shared<RoutineTask>(std::move(routine));
        m_World.Tasks().Start(m_Task);
    }
    void Frame(double seconds = 0.02)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }
    int FramesToTheEnd()
    {
        int frames = 0;
        for (; m_Task->Running() && frames < 1000; ++frames)
            Frame();
        return frames;
    }

    ManualClock m_Clock;
    World m_World{m_Clock};
    std::shared_ptr<RoutineTask> m_Task;
};

} // namespace

TEST_F(WLAnimatorTest, SmoothsTheWayToTheExactGoal)
{
    Group& group = m_World.Create("Panel").Add<Group>();
    group.Alpha(0.2f);
    Start(WLAnimator::TweenAlpha(group, 1, 0.2f));
    float last = group.Alpha();
    int frames = 0;
    for (; m_Task->Running(); ++frames) {
        Frame();
        EXPECT_GE(group.Alpha(), last);
        EXPECT_LE(group.Alpha(), 1);
        last = group.Alpha();
    }
    EXPECT_EQ(group.Alpha(), 1);
    EXPECT_NEAR(frames * 0.02, 3.32 * 0.2, 0.04);
}

TEST_F(WLAnimatorTest, MovesAndTurnsOnACanvas)
{
    RectTransform& rect = m_World.Create("Card").Add<RectTransform>();
    rect.AnchoredPosition({100, 0});
    Start(WLAnimator::TransformLocalTo(rect, {0, 50}, {0, 0, 90}, 0.1f));
    for (int i = 0; i < 5; ++i)
        Frame();
    const float done = rect.AnchoredPosition().y / 50;
    EXPECT_GT(done, 0.1f);
    EXPECT_LT(done, 0.9f);
    EXPECT_NEAR(rect.AnchoredPosition().x, 100 * (1 - done), 0.01f);
    EXPECT_NEAR(rect.Object().Euler().z, 90 * done, 0.1f);
    FramesToTheEnd();
    EXPECT_EQ(rect.AnchoredPosition(), Vec2(0, 50));
    EXPECT_EQ(rect.Object().Rotation(), FromEuler({0, 0, 90}));
}

TEST_F(WLAnimatorTest, OnlyUnscaledNumbersAdvanceWhileTheGameIsPaused)
{
    Time::Scale(0);
    float unscaled = 0;
    Start(WLAnimator::TweenNumberUnscaled(10, 20, 1, Ease::Linear, [&](float value) { unscaled = value; }));
    EXPECT_EQ(unscaled, 10);
    for (int i = 0; i < 5; ++i)
        Frame(0.1);
    EXPECT_NEAR(unscaled, 15, 0.01f);
    for (int i = 0; i < 6; ++i)
        Frame(0.1);
    EXPECT_EQ(unscaled, 20);
    EXPECT_FALSE(m_Task->Running());

    float scaled = 0;
    Start(WLAnimator::TweenNumber(3, 4, 0.1f, [&](float value) { scaled = value; }));
    Frame(1);
    EXPECT_EQ(scaled, 3);
    Time::Scale(1);
    FramesToTheEnd();
    EXPECT_EQ(scaled, 4);
}

TEST_F(WLAnimatorTest, EndsWithItsTarget)
{
    SceneObject& object = m_World.Create("Star");
    Start(WLAnimator::TweenScale(object, {2, 2, 2}, 1));
    Frame();
    Destroy(&object);
    Frame();
    Frame();
    EXPECT_FALSE(m_Task->Running());
}

TEST_F(WLAnimatorTest, WaitsForAStateOfAnAnimator)
{
    const MemoryContent content({
        {"clips/touch.yaml", "length: 0.5\ntracks: { position.x: { 0: 0, 0.5: 1 } }"},
        {"clips/idle.yaml", "length: 0.5\nloop: true\ntracks: { position.x: 0 }"},
    });
    Animator& hand = m_World.Create("Hand").Add<Animator>();
    hand.Add("Touch", LoadAsset<Clip>("touch"));
    hand.Add("Idle", LoadAsset<Clip>("idle"));

    Start(WLAnimator::PlayUntilStateChangedOrEnd(hand, "Touch"));
    Frame(0.3);
    EXPECT_TRUE(m_Task->Running());
    EXPECT_NEAR(FramesToTheEnd(), 11, 2);

    Start(WLAnimator::PlayUntilStateChangedOrEnd(hand, "Idle"));
    for (int i = 0; i < 20; ++i)
        Frame(0.1);
    EXPECT_TRUE(m_Task->Running());
    hand.Play("Touch");
    Frame();
    EXPECT_FALSE(m_Task->Running());
}

TEST_F(WLAnimatorTest, PositionsAreInWorldSpace)
{
    SceneObject& parent = m_World.Create("Parent");
    parent.Position({10, 0, 0});
    SceneObject& child = m_World.Create("Child", &parent);
    Start(WLAnimator::TweenPosition(child, {4, 2, 0}, 0.1f));
    FramesToTheEnd();
    EXPECT_EQ(child.Position(), Vec3(-6, 2, 0));
}
