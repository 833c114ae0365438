// One player of a game record, with the deck: template progression/replays/player.
#pragma once

#include "lobby/goods/card_view.h"
#include "lobby/goods/guild_mark.h"
#include "lobby/lobby_links.h"
#include "net/protocol/messages/player_data.h"

class UIReviewPlayer final : public Component
{
public:
    static void Describe(auto& type)
    {
        type.Field("Race", &UIReviewPlayer::m_RaceImage);
        type.Field("RaceSprites", &UIReviewPlayer::m_RaceSprites);
        type.Field("Name", &UIReviewPlayer::m_NameText);
        type.Field("Guild", &UIReviewPlayer::m_GuildText);
        type.Field("GuildMark", &UIReviewPlayer::m_GuildIcon);
        type.Field("Trophy", &UIReviewPlayer::m_TrophyText);
        type.Field("TrophyPlus", &UIReviewPlayer::m_TrophyPlusText);
        type.Field("Cards", &UIReviewPlayer::m_Cards);
        type.Method("ShowPlayer", &UIReviewPlayer::ShowPlayer);
    }

    // A link that the social features fill.
    static inline void (*ShowUserActionWindow)(std::int64_t account, RectTransform& where) =
        [](std::int64_t account, RectTransform&) { LobbyLinks::ShowUserInfoWindow(account); };

    void Assign(const WLNetPlayerData& player, const Color& sideColor, int trophiesWon);

private:
    void ShowPlayer();

    Ref<Image> m_RaceImage;
    std::vector<Asset<Texture>> m_RaceSprites;
    Ref<Label> m_NameText, m_GuildText;
    Ref<UIGuildMark> m_GuildIcon;
    Ref<Label> m_TrophyText, m_TrophyPlusText; // Optional.
    std::vector<Ref<UICardInfoVisual>> m_Cards;

    std::int32_t m_AccountID = 0; // 0: the AI
};

// For untrusted indexes: null when the list has no such entry.
Asset<Texture> SpriteAt(const std::vector<Asset<Texture>>& sprites, int index);
