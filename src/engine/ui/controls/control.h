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

    // For the canvas: the tint and scale of the pressed or disabled state, which children inherit.
    virtual Color ShownTint() const { return {}; }
    virtual float ShownScale() const { return 1; }
    Color DisabledTint() const { return m_DisabledTint; }

private:
    void Join(CanvasNode& node) override;

    bool m_Interactable = true;
    Color m_DisabledTint{0.7f, 0.72f, 0.8f, 0.8f}; // Applied after desaturation.
};

void SetInteractable(const Ref<Control>& control, bool interactable);
