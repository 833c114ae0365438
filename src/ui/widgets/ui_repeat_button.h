// Clicks when it is pressed, and again and again while it is held.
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
    void Tapped() override {} // It has clicked already.

    float m_RepeatDelay = 0.5f;    // In seconds, to the first repeat,
    float m_RepeatDuration = 0.1f; // and from one to the next.
    std::optional<int> m_Pointer;  // Which one holds it.
    double m_NextClickTime = 0;
};
