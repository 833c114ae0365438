/*
 * Checks tweens and sequences of tweens in a world whose clock moves only when Frame advances it,
 * so that the values after each frame can be worked out by hand. The tests start tweens on a box
 * or on its lamp, run frames, and compare fields, traces left by callbacks, and whether the tween
 * still runs.
 */
#include "engine/animation/tween.h"

#include "engine/animation/tween_sequence.h"
#include "tests/engine/animation/lamp.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

class TweenTest : public testing::Test
{
protected:
    void Frame(double seconds)
    {
        m_Clock.Advance(seconds);
        m_World.Frame();
    }
    float X() const { return m_Box.Position().x; }

    // The order of these members matters: the world is built on the clock, the box in the world
    // and the lamp on the box.
    ManualClock m_Clock;
    World m_World{m_Clock};
    SceneObject& m_Box = m_World.Create("Box");
    Lamp& m_Lamp = m_Box.Add<Lamp>();
};

} // namespace

TEST_F(TweenTest, MovesWithDelayLoopsAndBack)
{
    int ends = 0;
    const auto move = [&] { return Tween(m_Box).Position({4, 0, 0}, 1, Ease::Linear); };
    // Functions, so that each tween is made only after the box is back at 0. With two loops the
    // fourth frame shows 0 and not 4, as the end of one round is already the start of the next.
    const std::pair<std::function<Tweening()>, std::vector<float>> cases[] = {
        // Where it is after every quarter of a second.
        {move, {1, 2, 3, 4, 4}},
        {[&] { return move().Delay(0.5f); }, {0, 0, 1, 2, 3, 4}},
        {[&] { return move().Loops(2); }, {1, 2, 3, 0, 1, 2, 3, 4}},
        {[&] { return move().PingPong(); }, {1, 2, 3, 4, 3, 2, 1, 0, 0}},
        {[&] {
             return Tween(m_Box).Position({4, 0, 0}, 0);
         },
         {4}},
    };
    int number = 0;
    for (const auto& [start, places] : cases) {
        ++number;
        m_Box.Position({0, 0, 0});
        ends = 0;
        start().OnEnd([&] { ++ends; });
        for (std::size_t i = 0; i < places.size(); ++i) {
            Frame(0.25);
            EXPECT_FLOAT_EQ(X(), places[i]) << "case " << number << ", frame " << i;
        }
        // Some cases run a frame past the end, which must neither move the box nor report the end
        // again.
        EXPECT_EQ(ends, 1);
    }

    Tweening endless = move().PingPong().Loops();
    for (int i = 0; i < 100; ++i)
        Frame(0.3);
    EXPECT_TRUE(endless.Running());
    endless.Stop();
    // Stopping leaves the box where it is, at neither end of its way.
    const float stopped = X();
    Frame(0.1);
    EXPECT_EQ(X(), stopped);
}

TEST_F(TweenTest, RetargetsWithoutAJump)
{
    Tweening slide = Tween(m_Box).Position({10, 0, 0}, 1, Ease::OutCubic);
    float last = 0;
    for (int i = 1; i <= 300; ++i) {
        if (i == 30 || i == 45)
            slide.Retarget(Vec3(i == 30 ? -10 : 20, 0, 0));
        if (i == 200)
            slide.Retarget(Vec3(0)); // It had ended.
        Frame(0.01);
        // A retarget must go on from the current place. After 29 frames the box is at 10 * (1 -
        // 0.71³), about 6.4, so starting over from 0 would be a step far greater than 1.
        EXPECT_NEAR(X(), last, 1) << "frame " << i;
        last = X();
        if (i == 190) {
            EXPECT_EQ(X(), 20);
        }
    }
    EXPECT_EQ(X(), 0);
}

TEST_F(TweenTest, TheNewerWinsOnOneField)
{
    Tweening up = Tween(m_Box).To("position", Vec3(0, 8, 0), 1, Ease::Linear);
    Tweening glow = Tween(m_Box).To("Lamp.Glow", 1, 1, Ease::Linear);
    Frame(0.25);
    Tweening down = Tween(m_Box).To("position.y", 0, 0.25f, Ease::Linear);
    Tweening aside = Tween(m_Box).To("position.x", 1, 0.25f, Ease::Linear);
    // The newer tween doesn't end the older one when it is made, but in its first frame.
    EXPECT_TRUE(up.Running());
    Frame(0.125);
    EXPECT_FALSE(up.Running());
    EXPECT_TRUE(down.Running() && aside.Running() && glow.Running());
    // In this frame the older tween still raises y to 3. The newer one takes that as its start and
    // is halfway to 0, hence 1.5. Its claim on y alone ends the whole older tween, while x and y
    // don't conflict with each other.
    EXPECT_EQ(m_Box.Position(), Vec3(0.5f, 1.5f, 0));
    Frame(0.5);
    EXPECT_EQ(m_Box.Position(), Vec3(1, 0, 0));
    EXPECT_GT(m_Lamp.m_Changes, 0);
}

TEST_F(TweenTest, RotatesAlongTheShortestPath)
{
    m_Box.Euler({0, 350, 0});
    Tween(m_Box).Rotation({0, 30, 0}, 1, Ease::Linear);
    Frame(0.25);
    // The short way is 40 degrees up through 360, and a quarter of it leads from 350 to 360, which
    // is 0. The long way down would be at 270 now.
    EXPECT_NEAR(m_Box.Euler().y, 0, 0.001);
    for (int i = 0; i < 3; ++i)
        Frame(0.25);
    EXPECT_EQ(m_Box.Euler(), Vec3(0, 30, 0));
}

TEST_F(TweenTest, RoundsWholeNumbersAsFieldsDo)
{
    std::vector<int> trace;
    Tween(m_Lamp).Value(
        0, -3, 1, [&](int value) { trace.push_back(value); }, Ease::Linear);
    for (int i = 0; i < 4; ++i)
        Frame(0.25);
    // The exact values are -0.75, -1.5, -2.25 and -3. Cutting off the fraction would give 0, -1,
    // -2, -3.
    EXPECT_EQ(trace, (std::vector<int>{-1, -2, -2, -3}));
}

TEST_F(TweenTest, EndsWithItsOwner)
{
    std::string trace;
    SceneObject& other = m_World.Create("Other");
    const Ref<Lamp> lamp = other.Add<Lamp>();
    const Tweening counting = Tween(lamp).Value(
        0, 100, 1,
        [&](int value) {
            trace += std::to_string(value) + " ";
            // Destroyed from within the tween's own callback: the call returns normally, and there
            // is none for 75.
            if (value == 50)
                Destroy(&other);
        },
        Ease::Linear);
    // Takes pointers instead of capturing: a coroutine keeps its parameters, but reaches captures
    // through the lambda, which would have to outlive it.
    const auto wait = [](SceneObject* box, std::string* trace) -> Routine {
        co_await Tween(*box).Position({1, 0, 0}, 0.75f);
        *trace += "there ";
    };
    m_Lamp.StartTask(wait(&m_Box, &trace));
    for (int i = 0; i < 6; ++i)
        Frame(0.25);
    EXPECT_FALSE(counting.Running());
    EXPECT_EQ(trace, "25 50 there ");

    // The lamp is gone by now, and a tween on the empty reference just doesn't run.
    EXPECT_FALSE(Tween(lamp).Scale(2, 1).Running());
    ExpectError("moves nothing");
    EXPECT_FALSE(Tween(m_Box).To("Group.Alpha", 2, 1).Running());
}

TEST_F(TweenTest, FollowsTheClockThatItIsGiven)
{
    Time::Scale(0);
    Tween(m_Box).To("position.x", 1, 1, Ease::Linear);
    // With a time scale of 0 only the unscaled tween gets on, so y moves and x stays.
    Tween(m_Box).To("position.y", 1, 1, Ease::Linear).Unscaled();
    Frame(0.25);
    EXPECT_EQ(m_Box.Position(), Vec3(0, 0.25f, 0));
}

TEST_F(TweenTest, ASequenceRunsItsStepsInOrderUntilItIsStopped)
{
    int calls = 0;
    // The joined scaling starts along with the first move and takes longer, so the wait begins
    // after 2 seconds, the first call comes at 3, and the move back lasts from 3 to 4.
    TweenSequence sequence = TweenSequence(m_Lamp)
                                 .Append(Tween(m_Box).Position({4, 0, 0}, 1, Ease::Linear))
                                 .Join(Tween(m_Box).Scale(3, 2, Ease::Linear))
                                 .Wait(1)
                                 .Call([&] { ++calls; })
                                 .Append(Tween(m_Box).Position({0, 0, 0}, 1, Ease::Linear))
                                 .Call([&] { ++calls; });
    const std::tuple<float, float, int> everyHalfSecond[] = {{2, 1.5f, 0}, {4, 2, 0}, {4, 2.5f, 0}, {4, 3, 0},
                                                             {4, 3, 0},    {4, 3, 1}, {2, 3, 1}};
    for (const auto& expected : everyHalfSecond) {
        Frame(0.25);
        Frame(0.25);
        EXPECT_EQ(std::tuple(X(), m_Box.Scale().x, calls), expected);
    }
    sequence.Stop();
    for (int frame = 0; frame < 4; ++frame)
        Frame(0.25);
    // Stopped halfway back: the box stays at 2 and the last call is never made.
    EXPECT_EQ(std::pair(X(), calls), std::pair(2.0f, 1));
    EXPECT_FALSE(sequence.Running());
}
