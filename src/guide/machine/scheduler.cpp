/*
 * Registers a handler that latches readiness: the first event with a passing or absent trigger
 * sets the flag and ends the subscription.
 */
#include "guide/machine/scheduler.h"

namespace Guides {

GuideSchedulerEvent::GuideSchedulerEvent(const GuideTask& owner, EGameEvent event, GuidePart<GuideTrigger> trigger)
    : GuideScheduler(owner)
{
    KSEventManager::RegisterEvent(event, *this, [this, trigger] {
        m_IsEventFired = !trigger || trigger->TestTriggered();
        if (m_IsEventFired)
            KSEventManager::UnregisterEvent(*this);
    });
}

} // namespace Guides
