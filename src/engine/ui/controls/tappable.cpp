/*
 * Pointer events set flags, and a single routine moves the pressed amount toward them frame by
 * frame; tint and scale are derived from that amount.
 */
#include "engine/ui/controls/tappable.h"

#include "engine/core/clock.h"
#include "engine/ui/pointers.h"

#include <algorithm>

void Tappable::PointerDown(PointerEvent&)
{
    m_Held = m_Inside = Usable();
    React();
}

void Tappable::PointerUp(PointerEvent&)
{
    m_Held = false;
    React();
}

void Tappable::PointerEnter(PointerEvent&)
{
    m_Inside = true;
    React();
}

void Tappable::PointerExit(PointerEvent&)
{
    m_Inside = false;
    React();
}

void Tappable::Click(PointerEvent&)
{
    // Comes before the check, so taps on an unusable control are reported too.
    World::Current().Get<Pointers>().OnControlTapped(*this);
    if (Usable())
        Tapped();
}

void Tappable::OnDisable()
{
    Control::OnDisable();
    // A reacting flag left set would keep React from starting a routine after the next enabling.
    m_Held = m_Inside = m_Reacting = false;
    m_Press = 0;
}

Color Tappable::ShownTint() const
{
    const auto mix = [this](float pressed) { return 1 + (pressed - 1) * m_Press; };
    return {mix(m_PressedTint.R), mix(m_PressedTint.G), mix(m_PressedTint.B), mix(m_PressedTint.A)};
}

void Tappable::React()
{
    if (!std::exchange(m_Reacting, true))
        StartTask(CoReact());
}

Routine Tappable::CoReact()
{
    constexpr float Seconds = 0.07f;
    // The exact comparison ends the loop because the clamp lands on precisely 0 or 1.
    while (m_Press != (m_Held && m_Inside)) {
        const float step = Time::UnscaledDelta() / Seconds;
        m_Press = std::clamp(m_Press + (m_Held && m_Inside ? step : -step), 0.0f, 1.0f);
        Transform().LookChanged();
        co_await NextFrame();
    }
    m_Reacting = false;
}
