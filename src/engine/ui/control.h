// Base of everything that takes input: buttons, toggles, sliders, input fields.
#pragma once

#include "engine/ui/rect_part.h"

class Control : public RectPart
{
public:
    static void Describe(auto& type)
    {
        type.Property("Interactable", &Control::Interactable, &Control::Interactable);
        type.Field("DisabledTint", &Control::m_DisabledTint);
    }

    bool Interactable() const { return m_Interactable; }
    void Interactable(bool interactable);
    bool Usable() const; // Interactable, and so are the groups around it.

    // For the canvas: what the control's state does to the look of all that lies on and below it.
    virtual Color ShownTint(bool aroundUsable) const
    {
        return aroundUsable && m_Interactable ? Color{} : m_DisabledTint;
    }
    virtual float ShownScale() const { return 1; }

private:
    void Join(CanvasNode& node) override;

    bool m_Interactable = true;
    Color m_DisabledTint{0.55f, 0.55f, 0.6f, 0.7f};
};

void SetInteractable(const Ref<Control>& control, bool interactable);
