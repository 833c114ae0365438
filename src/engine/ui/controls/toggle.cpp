/*
 * Keeps an on/off state with its marks, and lets a group hold at most one toggle on. On stores the
 * state first, then tells the group, then raises the toggle's own event; the group relies on that
 * order.
 */
#include "engine/ui/controls/toggle.h"

REGISTER_COMPONENT(Toggle, "Toggle");
REGISTER_COMPONENT(ToggleGroup, "ToggleGroup");

void Toggle::OnCreate()
{
    Tappable::OnCreate();
    Show(m_On);
}

void Toggle::On(bool on)
{
    const bool changed = on != m_On;
    Show(on);
    if (!changed)
        return;
    if (ToggleGroup* group = Object().GetInParents<ToggleGroup>())
        group->Changed(*this);
    if (Running())
        OnChange(on);
}

void Toggle::Show(bool on)
{
    m_On = on;
    SetActive(m_OnMark, on);
    SetActive(m_OffMark, !on);
    if (Running())
        Transform().LookChanged();
}

void Toggle::Tapped()
{
    // Without AllowNone, a tap on the toggle that is on does nothing, though code can still turn
    // it off.
    const ToggleGroup* group = Object().GetInParents<ToggleGroup>();
    if (!m_On || !group || group->MayTurnOff())
        On(!m_On);
}

std::vector<Toggle*> ToggleGroup::Toggles() const
{
    std::vector<Toggle*> toggles = Object().GetInChildren<Toggle>(true);
    // Drops toggles that belong to another group, such as one nested below this one.
    std::erase_if(toggles, [this](Toggle* toggle) { return toggle->Object().GetInParents<ToggleGroup>() != this; });
    return toggles;
}

int ToggleGroup::Selected() const
{
    const std::vector<Toggle*> toggles = Toggles();
    const auto on = std::find_if(toggles.begin(), toggles.end(), [](const Toggle* toggle) { return toggle->On(); });
    return on == toggles.end() ? -1 : static_cast<int>(on - toggles.begin());
}

// An index out of range, such as -1, turns all of them off, whatever AllowNone says.
void ToggleGroup::Select(int index)
{
    const std::vector<Toggle*> toggles = Toggles();
    if (index >= 0 && index < static_cast<int>(toggles.size()))
        toggles[index]->On(true);
    else
        for (Toggle* toggle : toggles)
            toggle->On(false);
}

void ToggleGroup::Changed(Toggle& toggle)
{
    // Each On(false) enters this method again for the other toggle. The new one is already on by
    // then, so the inner call finds a selection and stays silent: going from 0 to 2 raises one
    // event, with 2.
    if (toggle.On())
        for (Toggle* other : Toggles())
            if (other != &toggle)
                other->On(false);
    if (toggle.Running() && (toggle.On() || Selected() < 0)) // Otherwise it was turned off by another toggle.
        OnChange(Selected());
}
