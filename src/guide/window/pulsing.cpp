/*
 * Scales an object up and down in an endless task, easing towards each end at a speed that doesn't
 * depend on the frame rate.
 */
#include "guide/window/pulsing.h"

#include "engine/core/clock.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

namespace Guides {

REGISTER_COMPONENT(UIPulsing, "GuidePulsing");

float FractionOfFrame(float fractionOfThirtieth)
{
    // With 0.2 at 60 frames a second the exponent is 0.5, giving about 0.106 a frame; two frames
    // leave 0.8 of the rest, just as one thirtieth would.
    return 1 - std::pow(1 - std::clamp(fractionOfThirtieth, 0.0f, 1.0f), Time::UnscaledDelta() * 30);
}

static Routine Approach(Ref<SceneObject> object, Vec3 goal, UIPulsing::Phase phase)
{
    for (const double end = Time::Real() + phase.Period; Time::Real() <= end; co_await NextFrame())
        object->Scale(glm::mix(object->Scale(), goal, FractionOfFrame(phase.Interpolate)));
    // The easing only nears its goal, so the end is set exactly.
    object->Scale(goal);
}

void UIPulsing::ShowPulsing(float scaleMultiplier, Phase go, Phase back)
{
    // Two loops at once would fight over the scale.
    StopTasks();
    StartTask(DoPulsing(m_InitLocalScale * scaleMultiplier, go, back));
}

Routine UIPulsing::DoPulsing(Vec3 peak, Phase go, Phase back)
{
    while (true) {
        co_await Approach(Object(), peak, go);
        co_await Approach(Object(), m_InitLocalScale, back);
        // Keeps the loop yielding even if negative periods make both phases end without a wait.
        co_await NextFrame();
    }
}

} // namespace Guides
