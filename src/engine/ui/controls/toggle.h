// An on/off control that a tap flips.
#pragma once

#include "engine/ui/controls/tappable.h"

class Toggle final : public Tappable
{
public:
    static void Describe(auto& type)
    {
        Tappable::Describe(type);
        type.Field("OnMark", &Toggle::m_OnMark);
        type.Field("OffMark", &Toggle::m_OffMark);
        type.Field("OffTint", &Toggle::m_OffTint);
        type.Property("On", &Toggle::On, &Toggle::On);
        type.Field("OnChange", &Toggle::OnChange);
    }

    bool On() const { return m_On; }
    void On(bool on);   // Turns off the others of its group, and raises the change event if it changes.
    void Show(bool on); // Without raising the event.

    Event<bool> OnChange;

    void OnCreate() override;
    Color ShownTint() const override { return m_On ? Tappable::ShownTint() : Tappable::ShownTint() * m_OffTint; }

private:
    void Tapped() override;

    bool m_On = false;
    Ref<SceneObject> m_OnMark, m_OffMark; // Active while it is on, or off.
    Color m_OffTint;                      // Dims all of it while it is off.
};

// A radio group: at most one of the toggles below its object is on.
class ToggleGroup final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("AllowNone", &ToggleGroup::m_AllowNone);
        type.Field("OnChange", &ToggleGroup::OnChange);
        type.Method("Select", &ToggleGroup::Select);
    }

    int Selected() const; // The 0-based index in tree order; -1 is none.
    void Select(int index);

    Event<int> OnChange; // With the selected index, or -1.

private:
    friend class Toggle;
    std::vector<Toggle*> Toggles() const;
    bool MayTurnOff() const { return m_AllowNone; }
    void Changed(Toggle& toggle);

    bool m_AllowNone = false; // Whether a tap can turn off the selected toggle.
};
