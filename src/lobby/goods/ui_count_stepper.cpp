#include "lobby/goods/ui_count_stepper.h"

REGISTER_COMPONENT(UICountStepper, "CountStepper");

void UICountStepper::Show(int count, int least, int most)
{
    m_Least = least;
    m_Most = std::max(least, most);
    m_Count = std::clamp(count, m_Least, m_Most);
    SetText(m_Text, m_Count);
    SetInteractable(m_Less, m_Count > m_Least);
    SetInteractable(m_More, m_Count < m_Most);
}

void UICountStepper::Step(int count)
{
    const int before = m_Count;
    Show(count, m_Least, m_Most);
    if (m_Count != before)
        OnChange(m_Count);
}
