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
    }

    Event<> OnClick;

private:
    void Tapped() override { OnClick(); }
};
