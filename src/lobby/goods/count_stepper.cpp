#include "lobby/goods/count_stepper.h"

REGISTER_COMPONENT(UICountStepper, "CountStepper");

void UICountStepper::Show(int count, int minimum, int maximum)
{
    m_Min = minimum;
    m_Max = std::max(minimum, maximum);
    m_Count = std::clamp(count, m_Min, m_Max);
    SetText(m_Text, m_Count);
    SetInteractable(m_Less, m_Count > m_Min);
    SetInteractable(m_More, m_Count < m_Max);
}

void UICountStepper::Step(int count)
{
    const int before = m_Count;
    Show(count, m_Min, m_Max);
    if (m_Count != before)
        OnChange(m_Count);
}
