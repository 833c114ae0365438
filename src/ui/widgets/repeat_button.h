// A button that clicks on press and auto-repeats while held.
#pragma once

#include "engine/ui/controls/tappable.h"

class UIRepeatButton final : public Tappable
{
public:
    static void Describe(auto& type)
    {
        Tappable::Describe(type);
        type.Field("RepeatDelay", &UIRepeatButton::m_RepeatDelay);
        type.Field("RepeatDuration", &UIRepeatButton::m_RepeatDuration);
        type.Field("OnClick", &UIRepeatButton::onClick);
    }

    Event<> onClick;

    void PointerDown(PointerEvent& event) override;
    void PointerUp(PointerEvent& event) override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void Tapped() override {} // It has already clicked on press.

    float m_RepeatDelay = 0.5f;    // In seconds, to the first repeat,
    float m_RepeatDuration = 0.1f; // and from one to the next.
    std::optional<int> m_Pointer;  // The pointer that holds it.
    double m_NextClickTime = 0;
};
