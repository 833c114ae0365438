#include "guide/machine/guide_task.h"

#include "base/format.h"
#include "base/numbers.h"
#include "engine/services/stored_settings.h"
#include "guide/machine/guide_machine.h"
#include "kit/guide_flags.h"

using CoreObjects::EGuideScheduleState;
using CoreObjects::GuideSchedule;

namespace Guides {

namespace {

constexpr std::string_view OpenWithin = "open@"; // Followed by a period.

std::optional<DateTimeRange> StoredRange(std::string_view flag)
{
    return flag.starts_with(OpenWithin) ? std::optional(DateTimeRange::Parse(flag.substr(OpenWithin.size())))
                                        : std::nullopt;
}

} // namespace

GUIDE_CLASS(GuideTaskPost);
GUIDE_CLASS(GuideTaskSchedule);
GUIDE_CLASS(GuideTaskEventSchedule);
GUIDE_CLASS(GuideTaskScheduleOverwrite);

Routine GuideTask::Execute() const
{
    UIGuideMachine::Instance->PostScheduler(GetScheduler());
    return {};
}

std::unique_ptr<GuideScheduler> GuideTaskPost::GetScheduler() const
{
    return std::make_unique<GuideSchedulerReady>(*this);
}

std::string GuideTaskSchedule::PrefsKey() const { return GuideFlags::SettingOf(m_Key); }

std::unique_ptr<GuideScheduler> GuideTaskSchedule::GetScheduler() const
{
    if (m_Key.empty() || !m_Statement)
        return nullptr;
    const std::string flag = StoredSettings::Text(PrefsKey(), m_Value);
    std::optional<DateTimeRange> range = StoredRange(flag);
    if (m_Key.starts_with('#')) {
        const std::optional<DateTimeRange> origin = RangeOfRecord();
        if (!origin)
            return nullptr;
        range = range ? DateTimeRange::Merge(*origin, *range) : *origin;
        if (!*range)
            return std::make_unique<GuideSchedulerReady>(*this);
    } else if (flag == "open") {
        if (m_Trigger)
            return std::make_unique<GuideSchedulerTrigger>(*this, m_Trigger);
        return std::make_unique<GuideSchedulerReady>(*this);
    }
    return range ? std::make_unique<GuideSchedulerDate>(*this, *range) : nullptr;
}

// Nullopt when the row is closed or unusable.
std::optional<DateTimeRange> GuideTaskSchedule::RangeOfRecord() const
{
    const auto serial = Numbers::ParseInt32(std::string_view(m_Key).substr(1));
    if (!serial) {
        Log::Error(Format("[GuideTaskSchedule] Key {0} is not valid", m_Key));
        return std::nullopt;
    }
    const GuideSchedule* const record = GuideSchedule::Resolve(*serial);
    if (!record) {
        Log::Error(Format("[GuideTaskSchedule] GuideSchedule:{0} is not found in CoreObjects", *serial));
        return std::nullopt;
    }
    if (record->State() == EGuideScheduleState::open)
        return DateTimeRange::Parse(*record);
    if (record->State() != EGuideScheduleState::close)
        Log::Error(Format("[GuideTaskSchedule] invalid state {0}", static_cast<int>(record->State())));
    return std::nullopt;
}

void GuideTaskSchedule::OnFinished() const
{
    if (m_CloseOnFinished)
        GuideFlags::Close(m_Key);
}

void GuideTaskSchedule::OverwriteOpen(std::string_view prefsKey, const DateTimeRange& range)
{
    if (!range)
        return;
    StoredSettings::SetText(prefsKey, std::string(OpenWithin) + range.ToString());
    StoredSettings::Save();
}

std::unique_ptr<GuideScheduler> GuideTaskEventSchedule::GetScheduler() const
{
    if (!m_Key.empty() && GuideFlags::IsClosed(m_Key))
        return nullptr;
    return std::make_unique<GuideSchedulerEvent>(*this, m_GameEvent, m_Trigger);
}

void GuideTaskEventSchedule::OnFinished() const
{
    if (m_CloseOnFinished && !m_Key.empty())
        GuideFlags::Close(m_Key);
}

void GuideTaskScheduleOverwrite::HandleEvent() const
{
    StoredSettings::SetText(GuideFlags::SettingOf(m_Key), m_Value);
    StoredSettings::Save();
}

} // namespace Guides
