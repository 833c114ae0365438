#include "lobby/goods/countdown.h"

#include "app/tools/duration_text.h"
#include "base/format.h"
#include "coreobjects/global_string.h"
#include "datacenters/data_center.h"
#include "engine/ui/text/label.h"
#include "kit/localization.h"

REGISTER_COMPONENT(UICountdown, "Countdown");

void UICountdown::RunUntil(std::int64_t utcSeconds)
{
    m_End = utcSeconds;
    Show(SecondsLeft());
}

void UICountdown::RunFor(std::int64_t seconds) { RunUntil(DataCenter::Outside.UtcSeconds() + seconds); }

std::int64_t UICountdown::SecondsLeft() const
{
    return std::max<std::int64_t>(0, *m_End - DataCenter::Outside.UtcSeconds());
}

void UICountdown::OnUpdate()
{
    if (!m_End)
        return;
    const std::int64_t left = SecondsLeft();
    if (left != m_Shown)
        Show(left);
    if (left == 0) {
        Stop();
        SetText(Object().Get<Label>(), ""); // Unless OnEnd says what follows.
        OnEnd();
    }
}

void UICountdown::Show(std::int64_t seconds)
{
    m_Shown = seconds;
    std::string time;
    if (m_Style == Style::Seconds)
        time = std::to_string(seconds);
    else if (m_Style != Style::Clock)
        time = KSGameTools::TimeSpan2String(seconds, m_Style == Style::Word);
    else if (seconds < 3600)
        time = Format(WLLocalization::Get(KSGlobalString::TIME_FORMAT1), seconds / 60, seconds % 60);
    else
        time =
            Format(WLLocalization::Get(KSGlobalString::TIME_FORMAT2), seconds / 3600, seconds / 60 % 60, seconds % 60);
    SetText(Object().Get<Label>(), StringID == 0 ? time : Format(WLLocalization::Get(StringID), time));
}
