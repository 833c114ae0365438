#include "ui/widgets/timed_disable.h"

#include "engine/animation/animator.h"

REGISTER_COMPONENT(KSTimedDisable, "TimedDisable");

Routine KSTimedDisable::CoDisable()
{
    if (m_LifeSeconds > 0) {
        co_await Seconds(m_LifeSeconds);
    } else if (const Ref<Animator> animator = Object().Get<Animator>()) {
        do // It may be enabled after this component.
            co_await NextFrame();
        while (animator && animator->Playing());
    }
    Object().Active(false);
}
