#include "ui/widgets/long_press_detector.h"

#include "kit/user_data.h"

REGISTER_COMPONENT(UILongPressDetector, "LongPress");

void UILongPressDetector::PointerDown(PointerEvent&)
{
    if (!m_SetCacheKey.empty())
        KSGameData.RemoveData(m_SetCacheKey);
    StopTasks();
    StartTask(CoTimer());
}

Routine UILongPressDetector::CoTimer()
{
    co_await RealSeconds(m_LongPressSeconds);
    m_Triggered = true;
    if (!m_SetCacheKey.empty())
        KSGameData.SetData(m_SetCacheKey, 1);
    OnLongPress();
}

void UILongPressDetector::PointerUp(PointerEvent&)
{
    StopTasks();
    if (std::exchange(m_Triggered, false))
        OnRelease();
}

void UILongPressDetector::OnDisable()
{
    if (std::exchange(m_Triggered, false))
        OnRelease();
}
