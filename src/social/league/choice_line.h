// One of several values, with an arrow to either side: template social/league/choice.
#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"

class UIChoiceLine final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Value", &UIChoiceLine::m_Value);
        type.Field("Previous", &UIChoiceLine::m_Previous);
        type.Field("Next", &UIChoiceLine::m_Next);
        type.Field("OnChange", &UIChoiceLine::OnChange);
        type.Method("ChoosePrevious", &UIChoiceLine::ChoosePrevious);
        type.Method("ChooseNext", &UIChoiceLine::ChooseNext);
    }

    // An index outside the list chooses the nearest one. Doesn't raise the event.
    void Show(std::vector<std::string> choices, int chosen);
    int Chosen() const { return m_Chosen; }

    Event<int> OnChange; // By the player.

private:
    void Choose(int index);
    void ChoosePrevious() { Choose(m_Chosen - 1); }
    void ChooseNext() { Choose(m_Chosen + 1); }

    Ref<Label> m_Value;
    Ref<Button> m_Previous, m_Next;
    std::vector<std::string> m_Choices;
    int m_Chosen = 0;
};
