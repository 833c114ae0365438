#include "ui/widgets/repeat_button.h"

#include "engine/core/clock.h"

REGISTER_COMPONENT(UIRepeatButton, "RepeatButton");

void UIRepeatButton::PointerDown(PointerEvent& event)
{
    if (!Usable() || m_Pointer)
        return;
    Tappable::PointerDown(event);
    m_Pointer = event.Pointer;
    m_NextClickTime = Time::Unscaled() + m_RepeatDelay;
    onClick();
}

void UIRepeatButton::PointerUp(PointerEvent& event)
{
    if (m_Pointer != event.Pointer)
        return;
    Tappable::PointerUp(event);
    m_Pointer.reset();
}

void UIRepeatButton::OnUpdate()
{
    if (m_Pointer && !Usable()) { // The press ends here; otherwise it would look held for ever.
        PointerEvent release;
        release.Pointer = *m_Pointer;
        PointerUp(release);
    }
    if (!m_Pointer || Time::Unscaled() < m_NextClickTime)
        return;
    m_NextClickTime = Time::Unscaled() + m_RepeatDuration;
    onClick();
}

void UIRepeatButton::OnDisable()
{
    Tappable::OnDisable();
    m_Pointer.reset();
}
