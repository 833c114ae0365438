// Base of the controls that the player taps. They have a pressed state.
#pragma once

#include "engine/ui/controls/control.h"
#include "engine/ui/pointer.h"

class Tappable : public Control,
                 public OnPointerDown,
                 public OnPointerUp,
                 public OnPointerEnter,
                 public OnPointerExit,
                 public OnClick
{
public:
    static void Describe(auto& type)
    {
        Control::Describe(type);
        type.Field("PressedTint", &Tappable::m_PressedTint);
        type.Field("PressedScale", &Tappable::m_PressedScale);
    }

    void PointerDown(PointerEvent& event) override;
    void PointerUp(PointerEvent& event) override;
    void PointerEnter(PointerEvent& event) override;
    void PointerExit(PointerEvent& event) override;
    void Click(PointerEvent& event) override;
    void OnDisable() override;

    Color ShownTint() const override;
    float ShownScale() const override { return 1 + (m_PressedScale - 1) * m_Press; }

protected:
    virtual void Tapped() = 0; // Called only while it is usable.

private:
    void React();
    Routine CoReact();

    Color m_PressedTint{0.85f, 0.85f, 0.85f, 1};
    float m_PressedScale = 0.95f;
    bool m_Held = false, m_Inside = false;
    float m_Press = 0; // The pressed amount, for the animation.
    bool m_Reacting = false;
};
