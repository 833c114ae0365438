// Tasks are statements that wait for their time. Running one only posts it to the guide machine, which runs its
// guidance when it is due.
#pragma once

#include "guide/machine/guide_statement.h"
#include "guide/machine/scheduler.h"

namespace Guides {

class GuideTask : public GuideStatement
{
public:
    static void DescribeFamily(auto& type)
    {
        GuideStatement::DescribeFamily(type);
        type.Field("BlockRaycast", &GuideTask::m_BlockRaycast);
        type.Field("Statement", &GuideTask::m_Statement);
        type.Field("DoNotPopAllWindows", &GuideTask::m_DoNotPopAllWindows);
    }

    Routine Execute() const final;

    virtual std::unique_ptr<GuideScheduler> GetScheduler() const = 0; // Null: it isn't due, and won't be.
    virtual void OnFinished() const {}

    Routine OnReady() const { return m_Statement ? m_Statement->GetExecution() : Routine(); } // The guidance's steps.
    bool BlockRaycast() const { return m_BlockRaycast; }
    bool DoNotPopAllWindows() const { return m_DoNotPopAllWindows; }

protected:
    GuidePart<GuideStatement> m_Statement;

private:
    bool m_BlockRaycast = false; // While it runs, the player can only touch what the guide shows.
    bool m_DoNotPopAllWindows = false;
};

// Runs each time it is posted.
class GuideTaskPost : public GuideTask
{
public:
    std::unique_ptr<GuideScheduler> GetScheduler() const override;
};

// Runs while its stored flag is "open", or "open@" and a period. The key "#12" means row 12 of the table GuideSchedule.
// One that is just open may wait for a trigger.
class GuideTaskSchedule : public GuideTask
{
public:
    static void Describe(auto& type)
    {
        type.Field("Key", &GuideTaskSchedule::m_Key);
        type.Field("Value", &GuideTaskSchedule::m_Value);
        type.Field("Trigger", &GuideTaskSchedule::m_Trigger);
        type.Field("CloseOnFinished", &GuideTaskSchedule::m_CloseOnFinished);
    }

    std::unique_ptr<GuideScheduler> GetScheduler() const override;
    void OnFinished() const override;
    std::string PrefsKey() const;

    // Not before the period; does nothing for one without sides.
    static void OverwriteOpen(std::string_view prefsKey, const DateTimeRange& range);

private:
    std::optional<DateTimeRange> RangeOfRecord() const;

    std::string m_Key;
    std::string m_Value; // The flag while nothing is stored.
    GuidePart<GuideTrigger> m_Trigger;
    bool m_CloseOnFinished = false;
};

// Runs after a game event.
class GuideTaskEventSchedule : public GuideTask
{
public:
    static void Describe(auto& type)
    {
        type.Field("GameEvent", &GuideTaskEventSchedule::m_GameEvent);
        type.Field("Trigger", &GuideTaskEventSchedule::m_Trigger);
        type.Field("Key", &GuideTaskEventSchedule::m_Key);
        type.Field("CloseOnFinished", &GuideTaskEventSchedule::m_CloseOnFinished);
    }

    std::unique_ptr<GuideScheduler> GetScheduler() const override;
    void OnFinished() const override;

private:
    EGameEvent m_GameEvent = EGameEvent::NONE;
    GuidePart<GuideTrigger> m_Trigger;
    std::string m_Key;
    bool m_CloseOnFinished = false;
};

// What happens besides when the player taps where the hand points.
class GuideEventHandler : public GuideNode
{
public:
    static constexpr std::string_view Prefixes[] = {"Guide"}, ListClass = "";
    virtual void HandleEvent() const = 0;
};

// Opens or closes the flag of another task.
class GuideTaskScheduleOverwrite : public GuideEventHandler
{
public:
    static void Describe(auto& type)
    {
        type.Field("Key", &GuideTaskScheduleOverwrite::m_Key);
        type.Field("Value", &GuideTaskScheduleOverwrite::m_Value);
    }
    void HandleEvent() const override;

private:
    std::string m_Key, m_Value;
};

} // namespace Guides
