// When a task is due. The guide machine asks every frame.
#pragma once

#include "engine/core/clock.h"
#include "guide/machine/date_range.h"
#include "guide/machine/guide_trigger.h"
#include "kit/event_bus.h"

namespace Guides {

class GuideTask;

class GuideScheduler
{
public:
    explicit GuideScheduler(const GuideTask& owner) : Owner(owner) {}
    virtual ~GuideScheduler() = default;
    virtual bool IsReady() const = 0;
    virtual bool IsExpired() const { return false; }

    const GuideTask& Owner;
};

class GuideSchedulerReady final : public GuideScheduler
{
public:
    using GuideScheduler::GuideScheduler;
    bool IsReady() const override { return true; }
};

// Ready whenever the trigger tests true.
class GuideSchedulerTrigger final : public GuideScheduler
{
public:
    GuideSchedulerTrigger(const GuideTask& owner, GuidePart<GuideTrigger> trigger)
        : GuideScheduler(owner), m_Trigger(std::move(trigger))
    {
    }
    bool IsReady() const override { return m_Trigger->TestTriggered(); }

private:
    GuidePart<GuideTrigger> m_Trigger;
};

class GuideSchedulerDate final : public GuideScheduler
{
public:
    GuideSchedulerDate(const GuideTask& owner, DateTimeRange range) : GuideScheduler(owner), dateRange(range) {}
    bool IsReady() const override { return dateRange.IsBetween(Time::UtcSeconds()); }
    bool IsExpired() const override { return dateRange.IsOver(Time::UtcSeconds()); }

    const DateTimeRange dateRange;
};

// Ready once the event has come while the trigger, if there is one, tests true. It listens as long as it exists.
class GuideSchedulerEvent final : public GuideScheduler, public EngineObject
{
public:
    GuideSchedulerEvent(const GuideTask& owner, EGameEvent event, GuidePart<GuideTrigger> trigger);
    bool IsReady() const override { return m_IsEventFired; }

private:
    bool m_IsEventFired = false;
};

} // namespace Guides
