// Makes the links in the label on the same object tappable: "Read the <link=https://example.org>rules</link>."
#pragma once

#include "engine/core/component.h"
#include "engine/ui/pointer.h"

#include <string>

class TextLinks final : public Component, public OnClick
{
public:
    static void Describe(auto& type) { type.Field("OnLink", &TextLinks::OnLink); }

    Event<std::string> OnLink; // With the link's target, unchecked.

    void Click(PointerEvent& event) override;
};
