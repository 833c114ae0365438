#include "lobby/goods/guild_mark.h"

#include "app/content/sprite_manager.h"

REGISTER_COMPONENT(UIGuildMark, "GuildMark");

void UIGuildMark::Assign(std::string_view background, std::string_view front)
{
    m_Background = background;
    m_Symbol = front;
    m_Back->OverrideSprite(KSSpriteManager::GetSprite(background));
    SetSprite(m_Front, KSSpriteManager::GetSprite(front));
    SetActive(m_Front, !front.empty());
}

void ShowGuildMark(const Ref<UIGuildMark>& mark, std::string_view background, std::string_view front)
{
    const bool hasGuild = !background.empty() || !front.empty();
    SetActive(mark, hasGuild);
    if (mark && hasGuild)
        mark->Assign(background, front);
}
