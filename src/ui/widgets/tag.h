// A small label plate, instantiated once for each tag.
#pragma once

#include "engine/ui/text/label.h"

class UITag final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Label", &UITag::m_TagText);
        type.Property("Text", &UITag::text, &UITag::text);
    }

    std::string text() const { return m_TagText ? m_TagText->Text() : ""; }
    void text(const std::string& text) { SetText(m_TagText, text); }

private:
    Ref<Label> m_TagText;
};
