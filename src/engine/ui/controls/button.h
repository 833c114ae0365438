// A button: raises an event when it is tapped.
#pragma once

#include "engine/ui/controls/tappable.h"

class Button final : public Tappable
{
public:
    static void Describe(auto& type)
    {
        Tappable::Describe(type);
        type.Field("OnClick", &Button::OnClick);
        type.Field("CostsAtOnce", &Button::m_CostsAtOnce);
    }

    Event<> OnClick;

    bool CostsAtOnce() const override { return m_CostsAtOnce; }

private:
    void Tapped() override { OnClick(); }

    bool m_CostsAtOnce = false;
};
