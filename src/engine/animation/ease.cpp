/*
 * Computes easing curves and the progress within repeated loops. Eased() settles the ends and the
 * three plain easings itself, then splits the enum's value into a family and a direction, and
 * derives all directions from the family's ease-in in SpeedUp(). This arithmetic ties the order of
 * Ease, its names and Family together, so a new family needs its place in all three.
 */
#include "engine/animation/ease.h"

#include <numbers>

EnumNames Names(Ease)
{
    // clang-format off
    return {
        "Smooth", "Linear", "Hold",
        "InSine", "OutSine", "InOutSine",
        "InQuad", "OutQuad", "InOutQuad",
        "InCubic", "OutCubic", "InOutCubic",
        "InQuart", "OutQuart", "InOutQuart",
        "InQuint", "OutQuint", "InOutQuint",
        "InExpo", "OutExpo", "InOutExpo",
        "InCirc", "OutCirc", "InOutCirc",
        "InBack", "OutBack", "InOutBack",
        "InElastic", "OutElastic", "InOutElastic",
        "InBounce", "OutBounce", "InOutBounce",
    };
    // clang-format on
}

namespace {

// Each family is defined as its ease-in. Ease-out mirrors it, and in-out joins the two halves.
enum class Family
{
    Sine,
    Quad,
    Cubic,
    Quart,
    Quint,
    Expo,
    Circ,
    Back,
    Elastic,
    Bounce
};

float Bounce(float t) // A ball dropped from full height, bouncing ever lower.
{
    constexpr float strength = 7.5625f, span = 2.75f;
    // Each row is one arc: where it ends, its middle and its lowest value, with times in units of
    // 1 / span. As strength is span squared, the arcs meet at 1: the second one gives 0.25 + 0.75
    // at both of its ends.
    for (const auto& [until, middle, low] :
         {std::array{1.0f, 0.0f, 0.0f}, std::array{2.0f, 1.5f, 0.75f}, std::array{2.5f, 2.25f, 0.9375f}})
        if (t < until / span)
            return strength * (t - middle / span) * (t - middle / span) + low;
    return strength * (t - 2.625f / span) * (t - 2.625f / span) + 0.984375f;
}

// Expects t from 0 to 1; beyond 1 the root for Circ would be of a negative number. half is set for
// in-out easings, where Back and Elastic use other constants.
float SpeedUp(Family family, float t, bool half)
{
    constexpr float pi = std::numbers::pi_v<float>;
    switch (family) {
    case Family::Sine:
        return 1 - std::cos(t * pi / 2);
    case Family::Quad:
        return t * t;
    case Family::Cubic:
        return t * t * t;
    case Family::Quart:
        return t * t * t * t;
    case Family::Quint:
        return t * t * t * t * t;
    case Family::Expo:
        return std::exp2(10 * t - 10);
    case Family::Circ:
        return 1 - std::sqrt(1 - t * t);
    case Family::Back: {
        const float overshoot = half ? 1.70158f * 1.525f : 1.70158f;
        // Negative until t is about 0.63, which is the swing backwards before the start.
        return t * t * ((overshoot + 1) * t - overshoot);
    }
    case Family::Elastic: {
        const float period = half ? 0.45f : 0.3f;
        return -std::exp2(10 * t - 10) * std::sin((t - 1 - period / 4) * 2 * pi / period);
    }
    case Family::Bounce:
        return 1 - Bounce(1 - t);
    }
    return t;
}

} // namespace

float Eased(Ease ease, float fraction)
{
    // Makes the ends exact. Expo, for one, would give about 0.001 at 0. It is also where Hold
    // jumps to 1.
    if (fraction <= 0 || fraction >= 1)
        return fraction <= 0 ? 0.0f : 1.0f;
    if (ease < Ease::InSine)
        return ease == Ease::Smooth ? fraction * fraction * (3 - 2 * fraction) : ease == Ease::Linear ? fraction : 0;

    // OutCubic is 7 places after InSine: 7 / 3 = 2 is Cubic and 7 % 3 = 1 is the ease-out.
    const int index = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const auto family = static_cast<Family>(index / 3);
    switch (index % 3) {
    case 0:
        return SpeedUp(family, fraction, false);
    case 1:
        return 1 - SpeedUp(family, 1 - fraction, false);
    default:
        // InOutQuad gives 0.125 at 0.25 and, mirrored, 0.875 at 0.75.
        return fraction < 0.5f ? SpeedUp(family, 2 * fraction, true) / 2
                               : 1 - SpeedUp(family, 2 - 2 * fraction, true) / 2;
    }
}

float FractionOf(double rounds, bool pingPong)
{
    // Rounding down keeps the fraction positive before the start: -0.25 becomes 0.75, or 0.25 with
    // ping-pong, as round -1 is odd.
    const double round = std::floor(rounds);
    const auto fraction = static_cast<float>(rounds - round);
    return pingPong && std::fmod(round, 2) != 0 ? 1 - fraction : fraction;
}
