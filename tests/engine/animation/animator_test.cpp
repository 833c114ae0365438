/*
 * Plays animation clips on a small robot and checks what its objects show after frames of known
 * length. The clips are YAML texts held in memory, and a template built from YAML gives the robot
 * its animator with the states under test. Time moves by hand: a frame first advances the clock
 * and then runs the world, so the expected values can be worked out exactly. Lamp components
 * record the values and calls that reach them. Broken clips and templates go straight to the
 * decoders, whose messages must name file and line.
 */
#include "engine/animation/animator.h"

#include "base/log.h"
#include "engine/core/assets/templates.h"
#include "tests/engine/animation/lamp.h"
#include "tests/engine/core/memory_content.h"
#include "tests/expected_errors.h"

#include <gtest/gtest.h>

namespace {

// The name given here is what templates and tracks use, as in "Lamp: {}" or "Eye.Lamp.Tint".
REGISTER_COMPONENT(Lamp, "Lamp");

class AnimatorTest : public testing::Test
{
protected:
    AnimatorTest()
    {
        m_Listening.emplace([this](Log::Level, std::string_view message) { m_Log += std::string(message) + "\n"; });
    }

    // A robot with an arm and an eye, played by the states given.
    Animator& Make(const std::string& states)
    {
        // Body has no Lamp, which the test of missing targets relies on. Paths in clips start
        // below the robot, so the arm can be found as "Arm" as well as "Body/Arm".
        m_Robot = Instantiate(*Template::Decode("name: Robot\nLamp: {}\nchildren:\n"
                                                "  - { name: Body, children: [{ name: Arm, Lamp: {} }] }\n"
                                                "  - { name: Eye, Lamp: {} }\n"
                                                "Animator: { States: " +
                                                    states + " }",
                                                "robot"));
        return *m_Robot->Get<Animator>();
    }
    Lamp& Find(const char* path) { return *m_Robot->Find(path)->Get<Lamp>(); }
    void Frame(double seconds)
    {
        // The clock must move first, or the frame would still see the old time.
        m_Clock.Advance(seconds);
        m_World.Frame();
    }

    // A key marked Linear is approached gradually, one without it is a jump. A track with a bare
    // value is constant. Error messages quote the line numbers of these texts, so moving a line in
    // lost.yaml changes what the test expects.
    MemoryContent m_Content{{
        {"theme.yaml", "colors: { accent: '#ff0000' }"},
        {"clips/wave.yaml", R"(
length: 1
tracks:
  Arm.rotation.z: { 0: 350, 0.5 Linear: 370 }
  Body.rotation: { 0: [0, 0, 0], 1 Linear: [0, 360, 0] }
  Eye.Lamp.Tint: { 0: "#000000", 1 Linear: accent }
  Eye.Lamp.Tint.a: 0.5
  Arm.Lamp.Text: { 0: up, 0.5: down }
  Eye.active: { 0: true, 0.25: false, 0.75: true }
  Lamp.Glow: { 0: 1, 1 Linear: 3 }
events:
  0.5: { Call: Body/Arm.Tell, With: half }
)"},
        {"clips/flinch.yaml", "{ length: 0.5, tracks: { Lamp.Glow: 11, Arm.position.x: 4, Eye.position.x: 4 } }"},
        {"clips/beat.yaml", R"(
loop: true
length: 0.1
tracks: { Lamp.Glow: { 0: 0, 0.1 Linear: 1 } }
events:
  0: { Call: Tell, With: a }
  0.05: [{ Call: Tell, With: b }, Robot.Go]
  0.1: { Call: Tell, With: c }
)"},
        {"clips/rest.yaml", "tracks: { Arm.rotation.z: 0, Lamp.Glow: 0 }"},
        {"clips/hit.yaml", "tracks: { Lamp.Glow: { 0: 5, 0.2 Linear: 6 } }"},
        {"clips/lost.yaml", "tracks:\n  Leg.rotation: 0\n  Body.Lamp.Glow: 1\n  Lamp.Glow: 7\nevents:\n  0: Arm.Jump"},
    }};
    ManualClock m_Clock;
    // Declared after the clock that it refers to, so it is also destroyed before it.
    World m_World{m_Clock};
    Ref<SceneObject> m_Robot;
    std::string m_Log;
    // Declared last and so destroyed first: the listener writes to m_Log, which must outlive it.
    std::optional<Log::Listening> m_Listening;
};

} // namespace

TEST_F(AnimatorTest, DrivesFieldsOfEveryKindBelowItsObject)
{
    Animator& animator = Make("{ Wave: wave }");
    EXPECT_EQ(m_Robot->Get<Lamp>()->m_Glow, 1) << "the first moment shows at once";
    Frame(0);
    Frame(0.3);
    // At 0.3 s the arm has done 0.6 of its way: 350 + 0.6 × 20 = 362. The angle isn't wrapped at
    // 360.
    EXPECT_FLOAT_EQ(m_Robot->Find("Body/Arm")->Euler().z, 362);
    EXPECT_FLOAT_EQ(m_Robot->Find("Body")->Euler().y, 108);
    EXPECT_FLOAT_EQ(Find("Eye").m_Tint.R, 0.3f);
    // The track for Tint.a overrides the alpha of the whole colour, whatever their order.
    EXPECT_FLOAT_EQ(Find("Eye").m_Tint.A, 0.5f);
    EXPECT_EQ(Find("Body/Arm").m_Text, "up");
    EXPECT_FALSE(m_Robot->Find("Eye")->Active());
    // 1 + 0.3 × (3 - 1) = 1.6.
    EXPECT_FLOAT_EQ(m_Robot->Get<Lamp>()->m_Glow, 1.6f);
    EXPECT_FLOAT_EQ(animator.Progress(), 0.3f);

    Frame(0.3);
    EXPECT_EQ(Find("Body/Arm").m_Text, "down");
    // The event lies at 0.5 s, between the frames at 0.3 and 0.6, and still fires once.
    EXPECT_EQ(Find("Body/Arm").m_Recorded, "half ");
    Frame(0.3);
    EXPECT_TRUE(m_Robot->Find("Eye")->Active());
    EXPECT_TRUE(animator.Playing());
    // The clock is at 1.2 s now, past the length of 1. The last value is held at 3, not carried
    // on.
    Frame(0.3);
    EXPECT_FALSE(animator.Playing());
    EXPECT_EQ(m_Robot->Get<Lamp>()->m_Glow, 3);

    // The field is set directly, so a higher count could come only from the animator writing to it
    // again.
    const int changes = m_Robot->Get<Lamp>()->m_Changes;
    m_Robot->Get<Lamp>()->m_Glow = 9;
    Frame(0.1);
    EXPECT_EQ(m_Robot->Get<Lamp>()->m_Glow, 9) << "a clip that has ended lets go";
    EXPECT_EQ(m_Robot->Get<Lamp>()->m_Changes, changes);
}

TEST_F(AnimatorTest, FiresEveryEventOncePerLoop)
{
    Make("{ Beat: beat }");
    Lamp& lamp = *m_Robot->Get<Lamp>();
    // The loop lasts 0.1 s. The fourth frame ends at 0.09 and the fifth at 0.11, so it passes the
    // end and the new start: c, then a. The last one covers 0.26 s and must catch up on several
    // loops in order.
    const std::pair<double, const char*> frames[] = {{0, "a "},  {0.04, ""},     {0.02, "b go "},
                                                     {0.03, ""}, {0.02, "c a "}, {0.26, "b go c a b go c a b go "}};
    for (const auto& [seconds, events] : frames) {
        lamp.m_Recorded.clear();
        Frame(seconds);
        EXPECT_EQ(lamp.m_Recorded, events) << "after " << seconds;
    }
}

TEST_F(AnimatorTest, AnEventMayStopItsAnimator)
{
    // The event's own callback ends the playback in the middle of a frame, while the animator is
    // still going through its events.
    const std::pair<const char*, std::function<void(SceneObject&)>> ends[] = {
        {"destroyed", [](SceneObject& robot) { Destroy(&robot); }},
        {"switched off", [](SceneObject& robot) { robot.Active(false); }},
        {"stopped", [](SceneObject& robot) { robot.Get<Animator>()->Stop(); }},
        {"another clip", [](SceneObject& robot) { robot.Get<Animator>()->Play(LoadAsset<Clip>("hit")); }},
    };
    for (const auto& [how, end] : ends) {
        Make("{ Beat: beat }");
        Lamp& lamp = *m_Robot->Get<Lamp>();
        std::string events;
        lamp.m_OnGo = [&, end = end] {
            end(*m_Robot);
            // The record is taken inside the callback, because in the first case the robot doesn't
            // survive. If Go were called again, this text would be replaced and the check below
            // would fail.
            events = std::exchange(lamp.m_Recorded, "");
        };
        Frame(0);
        Frame(0.06);
        EXPECT_EQ(events, "a b go ") << how;
        // Half a second is five more loops, time enough for a leftover event to show.
        for (int i = 0; i < 5; ++i)
            Frame(0.1);
        EXPECT_EQ(events, "a b go ") << how;
        Destroy(m_Robot.Get());
    }
}

TEST_F(AnimatorTest, GoesFromStateToState)
{
    // Speed under Beat is the clip's rate of play, while Speed in a condition is a number set by
    // the code. When lets Hit start from another state, whereas Next holds only for the state it
    // belongs to.
    Animator& animator = Make(R"({
        Rest: { Clip: rest, Next: { Beat: Speed > 1 } },
        Beat: { Clip: beat, Speed: 2, Next: { Rest: Speed < 1 } },
        Hit: { Clip: hit, When: Ouch, Next: Rest },
        Wave: { Clip: wave, Next: { Hit: Stage = 2, Rest: end } } })");
    const auto number = [&](const char* name, float value) { return [=, &animator] { animator.Number(name, value); }; };
    const auto trigger = [&] { animator.Trigger("Ouch"); };
    // Hit lasts 0.2 s. After the first trigger's frame, 0.1 + 0.15 + 0.15 s pass and it is still
    // Hit, which needs the restart. Its end leads to Rest for one frame even though the condition
    // for Beat already holds, so a frame makes one change of state here.
    const std::tuple<std::function<void()>, double, const char*> steps[] = {
        {nullptr, 0.1, "Rest"},
        {number("Speed", 2), 0.1, "Beat"},
        {nullptr, 0.3, "Beat"},
        {trigger, 0.1, "Hit"},
        {nullptr, 0.1, "Hit"},
        {trigger, 0.15, "Hit"}, // Restarts from the beginning.
        {nullptr, 0.15, "Hit"},
        {nullptr, 0.1, "Rest"}, // At the end,
        {nullptr, 0.1, "Beat"}, // and on, since the speed still is 2.
        {number("Speed", 0), 0.1, "Rest"},
        {[&] { animator.Play("Wave"); }, 0.3, "Wave"},
        {number("Stage", 2), 0.1, "Hit"},
    };
    for (std::size_t i = 0; i < std::size(steps); ++i) {
        const auto& [act, seconds, state] = steps[i];
        if (act)
            act();
        Frame(seconds);
        EXPECT_EQ(animator.State(), state) << "step " << i;
    }
    ExpectError("has no state 'Fly'");
    // An unknown state is refused and the current one goes on.
    EXPECT_FALSE(animator.Play("Fly"));
    EXPECT_EQ(animator.State(), "Hit");

    // A state asked for while switched off is kept for the next start. Without such a request,
    // switching on begins again with the first state.
    m_Robot->Active(false);
    animator.Play("Wave");
    m_Robot->Active(true);
    EXPECT_EQ(animator.State(), "Wave") << "asked for before it was active";
    m_Robot->Active(false);
    m_Robot->Active(true);
    EXPECT_EQ(animator.State(), "Rest");
}

TEST_F(AnimatorTest, CrossFadesFromThePreviousPose)
{
    Animator& animator = Make("{ Wave: wave, Rest: rest, Hit: hit }");
    SceneObject& arm = *m_Robot->Find("Body/Arm");
    Frame(0);
    animator.Play("Rest", 0.2f);
    Frame(0.1);
    // 350 is the same angle as -10, and halfway through the fade from there to 0 is -5.
    EXPECT_FLOAT_EQ(arm.Euler().z, -5) << "the short way from 350 to 0";
    EXPECT_TRUE(animator.Playing());
    animator.Play("Hit", 0.1f);
    const float glow = m_Robot->Get<Lamp>()->m_Glow;
    // Halfway from the wave's 1 to the 0 of Rest.
    EXPECT_FLOAT_EQ(glow, 0.5f);
    Frame(0.001);
    // A fade that starts during another one must begin at the blended pose. After 0.001 s of 0.1
    // the glow has moved by about 0.045; a jump to the new clip would show 5.
    EXPECT_NEAR(m_Robot->Get<Lamp>()->m_Glow, glow, 0.1);
    Frame(0.2);
    EXPECT_EQ(m_Robot->Get<Lamp>()->m_Glow, 6);
}

TEST_F(AnimatorTest, LogsAMissingTargetOnce)
{
    ExpectError("clips/lost.yaml");
    // Two robots use the same clip. Both animators list the three faults, but the log gets them
    // once.
    for (int i = 0; i < 2; ++i) {
        const Animator& animator = Make("{ Lost: lost }");
        EXPECT_EQ(m_Robot->Get<Lamp>()->m_Glow, 7) << "the rest of the clip plays";
        EXPECT_EQ(animator.Faults().size(), 3u);
        Frame(0.1);
    }
    EXPECT_EQ(m_Log, "clips/lost.yaml:2: there is no object 'Leg'\n"
                     "clips/lost.yaml:3: 'Body' has no Lamp\n"
                     "clips/lost.yaml:6: no component of 'Arm' has a method 'Jump'\n");
}

TEST_F(AnimatorTest, InvalidContentReportsFileAndLine)
{
    // The decoder is a template parameter because clips and templates have different ones. If
    // nothing is thrown, the empty text fails the comparison.
    const auto error = [](auto decode, const char* yaml) -> std::string {
        try {
            decode(yaml, "bad");
            return "";
        } catch (const DataError& error) {
            return error.what();
        }
    };
    const std::pair<const char*, const char*> clips[] = {
        {"speed: 2", "clips/bad.yaml:1: a clip has no 'speed'"},
        {"tracks:\n  Arm.spin: 0", "clips/bad.yaml:2: there is no field 'Arm.spin'"},
        {"tracks:\n  Arm.Lamp.Glow.y: 0", "clips/bad.yaml:2: there is no field 'Arm.Lamp.Glow.y'"},
        {"tracks:\n  rotation:\n    0: 0\n    1: fast", "clips/bad.yaml:4: 'fast' is no number"},
        {"length: 1\ntracks: { position.x: { 0: 0, 2: 1 } }", "clips/bad.yaml:1: the clip has keys beyond its length"},
    };
    for (const auto& [yaml, what] : clips)
        EXPECT_EQ(error(&Clip::Decode, yaml), what);
    const std::pair<const char*, const char*> templates[] = {
        {"Animator:\n  States:\n    A: { Next: B }", "templates/bad.yaml:3: there is no state 'B'"},
        {"Animator: { States: { A: { When: Speed is high } } }",
         "templates/bad.yaml:1: 'Speed is high' is no condition: end, a trigger or Speed > 0.5 was expected"},
    };
    for (const auto& [yaml, what] : templates)
        EXPECT_EQ(error(&Template::Decode, yaml), what);
}

TEST_F(AnimatorTest, CodeCanPutAStateOnALayerWithAMask)
{
    Animator& animator = Make("{ Wave: wave, Flinch: flinch }");
    // The layer must be set before Play(), or Flinch would take the place of Wave.
    animator.SetLayer("Flinch", 1);
    animator.AddToMask("Flinch", *m_Robot->Find("Body"));
    animator.Play("Flinch");
    Frame(0.125);
    EXPECT_EQ(animator.State(), "Wave");
    // The mask on Body includes its children, so the arm moves. The eye has the same track in the
    // clip but lies outside the mask.
    EXPECT_NE(m_Robot->Find("Body/Arm")->Position().x, 0);
    EXPECT_EQ(m_Robot->Find("Eye")->Position().x, 0);
}

TEST_F(AnimatorTest, ALayerBlendsOverTheStateWithinItsMaskAndLeavesNothingBehind)
{
    // The robot itself is in the mask without its children: its own lamp takes part, while the eye
    // stays out.
    Animator& animator = Make("{ Wave: wave, Flinch: { Clip: flinch, Layer: 1, Weight: 0.5, "
                              "Mask: [{ Object: Body }, { Object: Robot, Recursive: false }] } }");
    const SceneObject& arm = *m_Robot->Find("Body/Arm");
    animator.Play("Flinch");
    Frame(0.125);
    Frame(0.125);
    EXPECT_EQ(animator.State(), "Wave");
    // At 0.25 s the wave gives 1.5 and the flinch 11, mixed by the weight of 0.5.
    EXPECT_FLOAT_EQ(m_Robot->Get<Lamp>()->m_Glow, (1.5f + 11) / 2);
    EXPECT_FLOAT_EQ(arm.Position().x, 2); // The state doesn't drive it: the weight must not add up over the frames.
    EXPECT_EQ(m_Robot->Find("Eye")->Position().x, 0);

    // The time is that of a whole change from 0 to 1, so 0.125 s adds 0.25: the weight becomes
    // 0.75 and the arm is at 4 × 0.75 = 3.
    animator.Blend("Flinch", 1, 0.5f);
    Frame(0.125);
    EXPECT_FLOAT_EQ(arm.Position().x, 3);
    for (int i = 0; i < 3; ++i)
        Frame(0.3);
    EXPECT_FALSE(animator.Playing("Flinch"));
    // When the layer ends, a field that no state drives returns to its value from before.
    EXPECT_EQ(arm.Position().x, 0);
    EXPECT_FLOAT_EQ(m_Robot->Get<Lamp>()->m_Glow, 3);

    animator.Play("Flinch");
    Frame(0.1);
    // Switching off in mid-play must put the field back as well.
    m_Robot->Active(false);
    EXPECT_EQ(arm.Position().x, 0);
}
