#include "social/league/choice_line.h"

#include <algorithm>

REGISTER_COMPONENT(UIChoiceLine, "ChoiceLine");

void UIChoiceLine::Show(std::vector<std::string> choices, int chosen)
{
    m_Choices = std::move(choices);
    const int last = static_cast<int>(m_Choices.size()) - 1;
    m_Chosen = std::max(std::min(chosen, last), 0);
    SetText(m_Value, m_Choices.empty() ? "" : m_Choices[static_cast<std::size_t>(m_Chosen)]);
    SetInteractable(m_Previous, m_Chosen > 0);
    SetInteractable(m_Next, m_Chosen < last);
}

void UIChoiceLine::Choose(int index)
{
    Show(std::move(m_Choices), index);
    OnChange(m_Chosen);
}
