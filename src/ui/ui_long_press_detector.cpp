#include "ui/ui_long_press_detector.h"

REGISTER_COMPONENT(UILongPressDetector, "LongPress");

void UILongPressDetector::PointerDown(PointerEvent&)
{
    StopTasks();
    StartTask(CoTimer());
}

Routine UILongPressDetector::CoTimer()
{
    co_await RealSeconds(m_LongPressSeconds);
    m_Triggered = true;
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
