// A quantity stepper whose buttons auto-repeat while held: template lobby/goods/stepper.
#pragma once

#include "engine/ui/text/label.h"
#include "ui/widgets/repeat_button.h"

class UICountStepper final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Less", &UICountStepper::m_Less);
        type.Field("More", &UICountStepper::m_More);
        type.Field("Text", &UICountStepper::m_Text);
        type.Field("OnChange", &UICountStepper::OnChange);
        type.Method("Decrease", &UICountStepper::Decrease);
        type.Method("Increase", &UICountStepper::Increase);
        type.Method("Maximize", &UICountStepper::Maximize);
    }

    void Show(int count, int minimum, int maximum); // Doesn't raise the event.
    int Count() const { return m_Count; }

    void Decrease() { Step(m_Count - 1); }
    void Increase() { Step(m_Count < m_Max ? m_Count + 1 : m_Max); }
    void Maximize() { Step(m_Max); }

    Event<int> OnChange;

private:
    void Step(int count);

    Ref<UIRepeatButton> m_Less, m_More;
    Ref<Label> m_Text;
    int m_Count = 0, m_Min = 0, m_Max = 0;
};
