// One stat of a card beside its icon: template lobby/goods/stat.
#pragma once

#include "app/content/sprite_manager.h"
#include "engine/ui/image.h"
#include "engine/ui/text/label.h"

class UIStatLine final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Icon", &UIStatLine::m_Icon);
        type.Field("Text", &UIStatLine::m_Text);
    }

    void Show(std::string_view icon, std::string_view text)
    {
        SetSprite(m_Icon, KSSpriteManager::GetSprite(icon));
        SetText(m_Text, text);
    }

private:
    Ref<Image> m_Icon;
    Ref<Label> m_Text;
};
