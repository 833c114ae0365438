/*
 * Checks curves written as YAML: their values between, at and outside the keys, the easings they
 * can name, and the texts that must be refused. Read turns each text into a curve, which is then
 * sampled at given times, or has to throw on the way.
 */
#include "engine/animation/curve.h"

#include <gtest/gtest.h>

namespace {

Curve Read(const char* yaml)
{
    Curve curve;
    ReadValue(curve, DataNode::FromYaml(yaml, "curve"));
    return curve;
}

} // namespace

TEST(CurveTest, RunsThroughItsKeys)
{
    const struct
    {
        const char* Yaml;
        // Times and the values expected there. In the second case 1.5 is a quarter of the way from
        // key 1 to key 3; with flat ends that gives 3 * 0.0625 - 2 * 0.015625 = 0.15625 of the
        // rise, so 11.5625.
        std::vector<std::pair<float, float>> Points;
    } cases[] = {
        {"OutQuad", {{-1, 0}, {0, 0}, {0.5f, 0.75f}, {1, 1}, {2, 1}}},
        {"{ 1: 10, 3: 20 }", {{0, 10}, {1, 10}, {1.5f, 11.5625f}, {2, 15}, {3, 20}, {4, 20}}},
        {"{ 0: 0, 2 Linear: 4, 3 Hold: 8, 4: 8 }", {{0.5f, 1}, {2, 4}, {2.9f, 4}, {3, 8}}},
        // An even rise doesn't slow down at the key in its middle; at an extremum the curve is flat and doesn't
        // overshoot.
        {"{ 0: 0, 1: 1, 2: 2 }", {{0.99f, 0.99f}, {1, 1}, {1.01f, 1.01f}}},
        {"{ 0: 0, 1: 5, 2: 0 }", {{0.99f, 4.9985f}, {1, 5}, {1.01f, 4.9985f}}},
        {"{ 0 slope 0: 0, 1 slope 2 0: 1, 2: 1 }", {{0.5f, 0.25f}, {0.99f, 0.9801f}, {1.5f, 1}}},
        {"{ 0: 0, 2 Linear: 4, wrap: Loop }", {{-0.5f, 3}, {1, 2}, {5, 2}, {8.5f, 1}}},
        {"{ 0: 0, 2 Linear: 4, wrap: PingPong }", {{-0.5f, 1}, {1, 2}, {3, 2}, {3.5f, 1}, {4.5f, 1}}},
        {"{ 0: 0, 1: 4, 3: -4, 4: 0, wrap: Loop }", {{-0.01f, -0.04f}, {0.01f, 0.04f}, {4.01f, 0.04f}}},
    };
    for (const auto& [yaml, points] : cases) {
        const Curve curve = Read(yaml);
        // Writing must lose nothing: the copy is compared for equality below, not for nearness.
        const Curve again = Read(WriteValue(curve).ToJson().c_str());
        for (const auto& [time, value] : points) {
            EXPECT_NEAR(curve.At(time), value, 0.001) << yaml << " at " << time;
            EXPECT_EQ(again.At(time), curve.At(time)) << yaml << " written and read, at " << time;
        }
    }
}

TEST(CurveTest, EveryEasingLeadsFromStartToEndWithoutAJump)
{
    const EnumNames names = Names(Ease{});
    for (std::size_t i = 0; i < names.size(); ++i) {
        // Needs the values of Ease to count up from 0 in the order of their names.
        const auto ease = static_cast<Ease>(i);
        EXPECT_EQ(Eased(ease, 0), 0) << names[i];
        EXPECT_EQ(Eased(ease, 1), 1) << names[i];
        // Hold jumps by nature, so only its two ends are checked.
        if (ease == Ease::Hold)
            continue;
        for (float t = 0; t < 1; t += 0.001f)
            EXPECT_NEAR(Eased(ease, t), Eased(ease, t + 0.001f), 0.05) << names[i] << " at " << t;
    }
    EXPECT_NEAR(Eased(Ease::OutBack, 0.5f), 1.0877f, 0.0001);
    EXPECT_NEAR(Eased(Ease::InOutElastic, 0.45f), 0.0434f, 0.0001);
    EXPECT_NEAR(Eased(Ease::OutBounce, 0.5f), 0.765625f, 0.0001);
}

TEST(CurveTest, NamesWhatIsWrong)
{
    // In turn: an unknown easing, keys out of order, a time that is no number, a slope without its
    // value, an easing followed by a number, and no keys.
    for (const char* yaml : {"Wobble", "{ 1: 0, 0: 1 }", "{ soon: 1 }", "{ 0 slope: 1 }", "{ 0 OutBack 2: 1 }", "{}"})
        EXPECT_THROW(Read(yaml), DataError) << yaml;
}
