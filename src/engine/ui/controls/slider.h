// A value that the player sets by tapping or dragging along a track.
#pragma once

#include "engine/ui/controls/control.h"
#include "engine/ui/pointer.h"

class Slider final : public Control, public OnClick, public OnDrag
{
public:
    static void Describe(auto& type)
    {
        Control::Describe(type);
        type.Field("Min", &Slider::Min);
        type.Field("Max", &Slider::Max);
        type.Field("WholeNumbers", &Slider::WholeNumbers);
        type.Field("Fill", &Slider::m_Fill);
        type.Field("Handle", &Slider::m_Handle);
        type.Property("Value", &Slider::Value, &Slider::Value);
        type.Field("OnChange", &Slider::OnChange);
    }

    float Min = 0, Max = 1;
    bool WholeNumbers = false;

    float Value() const { return m_Value; }
    void Value(float value); // Raises the change event if the value changes.
    void Show(float value);  // Doesn't raise the change event.

    Event<float> OnChange;

    void OnEnable() override;
    void OnFieldChanged() override;
    void Click(PointerEvent& event) override;
    void DragBegin(PointerEvent& event) override;
    void Drag(PointerEvent& event) override;

private:
    void Follow(const PointerEvent& event);

    float m_Value = 0;
    Ref<RectTransform> m_Fill;   // Stretches from the left end of its parent to the value.
    Ref<RectTransform> m_Handle; // Positioned at the value, within its parent.
};
