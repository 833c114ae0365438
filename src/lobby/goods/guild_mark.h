// A guild's emblem, a symbol on a background: template lobby/goods/guild-mark.
#pragma once

#include "engine/ui/image.h"

class UIGuildMark final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Back", &UIGuildMark::m_Back);
        type.Field("Front", &UIGuildMark::m_Front);
    }

    // Sprite names, as guilds have them. Without a background it shows the template's own, without a front none.
    void Assign(std::string_view background, std::string_view front);

    const std::string& Background() const { return m_Background; }
    const std::string& Symbol() const { return m_Symbol; }

private:
    Ref<Image> m_Back, m_Front;
    std::string m_Background, m_Symbol;
};

// For players, who may have no guild: hidden without one.
void ShowGuildMark(const Ref<UIGuildMark>& mark, std::string_view background, std::string_view front);
