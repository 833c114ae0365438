// A player with race, guild, trophies and the cards of a deck: template cards/player-deck.
#pragma once

#include "engine/ui/image.h"
#include "lobby/goods/card_view.h"

class UIPlayerDeck final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Race", &UIPlayerDeck::m_RaceImage);
        type.Field("Name", &UIPlayerDeck::m_NameText);
        type.Field("GuildIcon", &UIPlayerDeck::m_GuildIcon);
        type.Field("Guild", &UIPlayerDeck::m_GuildText);
        type.Field("Trophy", &UIPlayerDeck::m_TrophyText);
        type.Field("Cards", &UIPlayerDeck::m_Cards);
    }

    void raceSprite(Asset<Texture> sprite) { SetSprite(m_RaceImage, std::move(sprite)); }
    void Name(std::string_view name) { SetText(m_NameText, name); }
    void Guild(std::string_view guild) { SetText(m_GuildText, guild); }
    void GuildIcon(Asset<Texture> icon) { SetSprite(m_GuildIcon, std::move(icon)); }
    void Trophy(int trophies) { SetText(m_TrophyText, trophies); }
    void SetCard(std::size_t index, std::int64_t card, int level);

private:
    Ref<Image> m_RaceImage, m_GuildIcon;
    Ref<Label> m_NameText, m_GuildText, m_TrophyText;
    Ref<SceneObject> m_Cards;
};
